using System.Diagnostics;
using System.Net;
using System.Text;
using Ombrel.Client.Tests.Base;

namespace Ombrel.Simulation.Tests.Stage;

/// <summary>The frames of battles that this client simulated alone go to the server, which plays them again.</summary>
public sealed class UploadTests : IDisposable
{
    private readonly TestGame _game = new(("Misc", "188|3000"));
    private readonly Queue<int> _answers = [];
    private readonly List<(string Path, byte[] Form)> _posts = [];
    private readonly List<string> _outcomes = [];
    private readonly TestServer _server;

    public UploadTests()
    {
        _server = new(context =>
        {
            var form = new MemoryStream();
            context.Request.InputStream.CopyTo(form);
            lock (_posts)
                _posts.Add((context.Request.Url!.AbsolutePath, form.ToArray()));
            context.Response.StatusCode = _answers.TryDequeue(out int status) ? status : (int)HttpStatusCode.OK;
        });
        _game.Get<GameStateProxy>().Manager.UploadUrl = _server.Address.TrimEnd('/');
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        _server.Dispose();
        _game.Dispose();
    }

    private void Hear(LogLevel level, string text)
    {
        if (text.StartsWith("上传帧完成"))
            _outcomes.Add(text);
    }

    private void WaitForOutcome()
    {
        long start = Stopwatch.GetTimestamp();
        while (_outcomes.Count == 0 && Stopwatch.GetElapsedTime(start).TotalSeconds < 20)
        {
            MainLoop.Drain();
            Thread.Sleep(5);
        }
    }

    private CsPworldLeaveReq PlaySeason(int grade)
    {
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Players[0].Info.Grade = grade;
        var driver = new BattleDriver(_game.Facade);
        driver.Enter(response);
        driver.Play(5);
        _game.Get<GamepadProxy>().Manager.JoystickState = CsJoystickState.Roll;
        driver.Play(5);
        _game.Get<StageProxy>().TimeUp();
        CsPworldLeaveReq result = driver.Result;
        driver.Leave();
        return result;
    }

    /// <summary>The second attempt falls into the time after the battle, and still tells of the battle.</summary>
    [Theory]
    [InlineData(200, 200, "")]
    [InlineData(500, 200, "")]
    [InlineData(500, 503, "503")]
    public void TheFormOfABattle(int first, int second, string outcome)
    {
        _answers.Enqueue(first);
        _answers.Enqueue(second);
        CsPworldLeaveReq result = PlaySeason(grade: 3);
        new BattleDriver(_game.Facade).Enter(BattleDriver.Sample("duel"));
        WaitForOutcome();

        Assert.Equal(["上传帧完成, 共：3 帧，服务器返回状态码：" + outcome], _outcomes);
        Assert.Equal(first == 200 ? 1 : 2, _posts.Count);
        Assert.Equal(9, result.LastFrame);
        foreach ((string path, byte[] form) in _posts)
        {
            Assert.Equal("/frames", path);
            List<(string Head, byte[] Body)> parts = Parts(form);
            Assert.Equal(["uin", "pworldType", "pworldId", "body"], parts.Select(part => Quoted(part.Head, " name=")));
            Assert.Equal(["100001", "1", result.Id], parts.Take(3).Select(part => Encoding.UTF8.GetString(part.Body)));
            Assert.Equal("body", Quoted(parts[3].Head, "filename="));
            Assert.Contains("application/octet-stream", parts[3].Head);
            CsFrameRes frames = CsFrameRes.Parser.ParseFrom(parts[3].Body);
            Assert.Equal([0, 5, 9], frames.Frames.Select(frame => frame.Index));
            Assert.Equal(CsJoystickState.Roll, frames.Frames[1].Players[0].Gaming.Input.JoystickState);
        }
    }

    [Fact]
    public void EachBattleSendsItsOwnFramesOnly()
    {
        for (int battle = 0; battle < 2; battle++)
        {
            _outcomes.Clear();
            PlaySeason(grade: 3);
            WaitForOutcome();
            Assert.Equal(["上传帧完成, 共：3 帧，服务器返回状态码："], _outcomes);
        }
    }

    /// <summary>Low grades aren't checked, and battles that play themselves are checked by their line-ups.</summary>
    [Fact]
    public void WhatIsNotUploaded()
    {
        Assert.Equal(0, PlaySeason(grade: 2).LastFrame);
        var driver = new BattleDriver(_game.Facade);
        driver.Enter(BattleDriver.Sample("arena"));
        driver.Play(5);
        _game.Get<StageProxy>().TimeUp();
        Assert.Equal(0, driver.Result.LastFrame);
        _game.Get<GameStateProxy>().Manager.UploadUrl = "";
        driver.Leave();
        Assert.Equal(0, PlaySeason(grade: 3).LastFrame);
    }

    private static string Quoted(string head, string name) => head.Split(name)[1].Split('"')[1];

    private static List<(string Head, byte[] Body)> Parts(byte[] form)
    {
        // Each byte as one character, so that a file's bytes survive.
        string text = Encoding.Latin1.GetString(form);
        string boundary = text[..text.IndexOf("\r\n", StringComparison.Ordinal)];
        return [.. text.Split(boundary)[1..^1].Select(part =>
        {
            int body = part.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            return (part[..body], Encoding.Latin1.GetBytes(part[(body + 4)..^2]));
        })];
    }
}
