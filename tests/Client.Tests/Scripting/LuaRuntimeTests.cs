using System.Numerics;
using CSCommon.Scripting;
using Ombrel.Engine;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>What crosses the border between scripts and host, and what must not.</summary>
public sealed class LuaRuntimeTests : IDisposable
{
    private readonly LuaRuntime _lua = new();
    private readonly List<object?> _heard = [];

    public LuaRuntimeTests()
    {
        _lua.Publish("Test",
        [
            ("Hear", lua => Hear(lua.Read<object>(1)), false),
            ("Troop", _ => _lua.Return(ScriptValue.Host(Troop)), true),
            ("Integer", lua => Hear(lua.Integer(1)), false),
            ("Fail", _ => throw new InvalidOperationException("broken on purpose"), false),
            ("Again", _ =>
            {
                _lua.Call(_lua.Find("again"));
                return 0;
            }, false),
            ("Callback", lua =>
            {
                lua.Read<Action<bool>>(1)!(true);
                return 0;
            }, false),
        ]);
        _lua.Publish(typeof(Sample));
        _lua.Publish(typeof(Panel));
        _lua.Publish(typeof(LuaToHost));
        _lua.Publish(typeof(Key));
        _lua.Run("hear = Host.Test.Hear", "test");
    }

    private Sample Troop { get; } = new() { Name = "Blue 战" };

    public void Dispose() => _lua.Dispose();

    private int Hear(object? value)
    {
        _heard.Add(value);
        return 0;
    }

    private object?[] Run(string code)
    {
        _heard.Clear();
        _lua.Run(code, "=test");
        return [.. _heard];
    }

    [Theory]
    [InlineData("hear(Host.Test.Troop.Name)", "Blue 战")]
    [InlineData("hear(Host.Test.Troop.Hp)", 2.75)]
    [InlineData("Host.Test.Troop.Hp = 5500.0000004657 hear(('%d'):format(Host.Test.Troop.Hp))", "5500")]
    [InlineData("hear(Host.Test.Troop.Kind)", 1L)] // enumerations are numbers
    [InlineData("hear(Host.Test.Troop.Nothing)", null)]
    [InlineData("hear(#Host.Test.Troop.Items)", 3L)]
    [InlineData("local list = Host.Test.Troop.Items hear(list[0] + list[2])", 40L)]
    [InlineData("hear(Host.Test.Troop.Items[3])", null)]
    [InlineData("hear(Host.Test.Troop.ById[7])", "seven")]
    [InlineData("hear(Host.Test.Troop.ById[8])", null)]
    [InlineData("local sum = 0 for i, item in pairs(Host.Test.Troop.Items) do sum = sum + i * item end hear(sum)", 80L)]
    [InlineData("for key, value in pairs(Host.Test.Troop.ById) do hear(key .. value) end", "7seven")]
    [InlineData("hear(Host.Test.Troop:Add(2))", 12L)]
    [InlineData("hear(Host.Test.Troop:Add(2, 30))", 32L)]
    [InlineData("hear(Host.Test.Troop:Add('a'))", "text a")]
    [InlineData("hear(Host.Sample.Twice({x = 1, y = 2, z = 3}).z)", 6.0)]
    [InlineData("hear(Host.Sample.Twice(setmetatable({x = 1}, {__index = {y = 2, z = 3}})).z)", 6.0)]
    [InlineData("hear(Host.Sample().Name)", "new")]
    [InlineData("Host.Sample.Switch = true hear(Host.Sample.Switch)", true)]
    [InlineData("Host.Test.Troop.Name = 'Red' hear(Host.Test.Troop.Name)", "Red")]
    [InlineData("hear(Host.Test.Troop == Host.Test.Troop)", true)]
    [InlineData("Host.Test.Integer(7.9)", 7)]
    [InlineData("Host.Test.Integer()", 0)]
    [InlineData("Host.Test.Callback(function(done) hear(done) end)", true)]
    [InlineData("coroutine.wrap(function() Host.Test.Callback(function(done) hear(done) end) end)()", true)]
    public void ScriptsSeeTheHostByItsPublicNames(string code, object? expected) => Assert.Equal([expected], Run(code));

    /// <summary>One set of rules for all that crosses the border; what fits exactly goes first.</summary>
    [Theory]
    [InlineData("hear(Host.Test.Troop:Take('a'))", "a False 0")]
    [InlineData("hear(Host.Test.Troop:Take(5, 1, 2.9, 'nobody looks'))", "5 True 2")]
    [InlineData("hear(Host.Test.Troop:Take(nil, nil, '7'))", " False 7")]
    [InlineData("hear(Host.Test.Troop:CountLetters(nil))", 0L)]
    [InlineData("Host.Test.Troop.Name = nil hear(Host.Test.Troop.Name)", "")]
    [InlineData("hear(Host.Test.Troop:Pick(1))", "number 1")]
    [InlineData("hear(Host.Test.Troop:Pick(1.5))", "fraction 1.5")]
    [InlineData("hear(Host.Test.Troop:Pick('1'))", "text 1")]
    [InlineData("hear(Host.Test.Troop:Pick(true))", "switch True")]
    [InlineData("Host.Sample.Switch = 1 Host.Sample.Switch = nil hear(Host.Sample.Switch)", false)]
    [InlineData("hear(Host.Test.Troop.Small + Host.Test.Troop.Large)", 12L)]
    [InlineData("Host.Test.Troop.Tint = {r = 1, g = 0.5, b = 0} local tint = Host.Test.Troop.Tint hear(tint.g + tint.a)", 1.5)]
    [InlineData("local data = {x = 1, y = 2, name = 'a'} Host.Test.Troop.Kept = data hear(Host.Test.Troop.Kept == data)", true)]
    [InlineData("local co = coroutine.create(print) Host.Test.Troop.Kept = co hear(Host.Test.Troop.Kept == co)", true)]
    [InlineData("Host.Test.Troop.Kept = hear Host.Test.Troop.Kept(7)", 7L)]
    [InlineData("Host.Test.Troop.Done = hear hear(Host.Test.Troop.Done == hear)", true)]
    [InlineData("local t, f = Host.Test.Troop, function() hear('again') end t:Listen(f) t:Listen(f) t:Leave(f) t:Tell()", "again")]
    public void TheHostTakesWhatScriptsMean(string code, object expected) => Assert.Equal([expected], Run(code));

    [Theory]
    [InlineData("Host.Test.Fail()", "host exception:System.InvalidOperationException: broken on purpose")]
    [InlineData("return Host.Test.Fail()", "\n   at Fail")] // a line that Lua has forgotten
    [InlineData("Host.Test.Troop.Hp = 'much'", "Sample.Hp is a number, not a text")]
    [InlineData("Host.Test.Troop:Add({})", "Add doesn't take (table) but Add(number a, number b) or Add(text text)")]
    [InlineData("Host.Test.Troop:Listen({})", "Listen doesn't take (table)")]
    [InlineData("Host.Test.Troop:Follow(nil)", "Follow doesn't take (nil)")]
    [InlineData("Host.Test.Troop.Add(2)", "Add")] // a dot in place of the colon
    [InlineData("Host.Test.Troop:Break()", "ArgumentOutOfRangeException")]
    [InlineData("getmetatable('').__index = nil Host.Test.Troop.Items[1] = 5", "can't be replaced")]
    [InlineData("local function f() return 1 + f() end f()", "stack overflow")]
    [InlineData("function again() Host.Test.Again() end again()", "stack overflow")]
    public void FailuresAreErrorsThatAScriptCanCatch(string code, string expected)
    {
        GC.Collect(); // what a failure leaves behind must survive a collection
        Assert.Contains(expected, (string)Run($"local fine, problem = pcall(function() {code} end) hear(fine) hear(problem)")[1]!);
        Assert.Equal(false, _heard[0]);
        Assert.Contains(expected, Assert.Throws<ScriptException>(() => _lua.Run(code, "=test")).Message);
        GC.Collect();
        Assert.Equal([1L], Run("hear(1)"));
    }

    [Theory]
    [InlineData("Host.Test.Fail()", "test:2: host exception:")]
    [InlineData("error({code = 5})", "table: ")]
    [InlineData("error(setmetatable({}, {__tostring = function() return 'no gold' end}))", "no gold\n")]
    [InlineData("error(setmetatable({}, {__tostring = function() error('no words') end}))", "test:2: no words\n")]
    public void ErrorNamesTheLineOfTheScript(string code, string beginning)
    {
        string error = Assert.Throws<ScriptException>(() => _lua.Run("\n" + code, "=test")).Message;
        Assert.StartsWith(beginning, error);
        Assert.Contains("\n\ttest:2: in ", error);
    }

    [Fact]
    public void AMistypedKeyIsToldWithItsLine()
    {
        var lines = new List<string>();
        void Listen(LogLevel level, string text) => lines.Add(text);
        Log.Written += Listen;
        Assert.Equal([null, null], Run("for i = 1, 2 do hear(Host.Key.Escap) end"));
        Log.Written -= Listen;
        string line = Assert.Single(lines);
        Assert.Contains("there is no Key Escap", line);
        Assert.Contains("test:1: in ", line);
    }

    [Fact]
    public void ObjectsGoWhenScriptsLetGo()
    {
        Run("kept = Host.Sample() for i = 1, 1000 do local other = Host.Sample() end");
        _lua.Collect();
        Assert.InRange(_lua.HostCount, 1, 3);
        Run("hear(kept.Name)");
        Assert.Equal("new", _heard[0]);
        Run("kept = nil");
        _lua.Collect();
        Assert.InRange(_lua.HostCount, 0, 2);
    }

    [Fact]
    public void WhatHasEndedGoesWithItsListeners()
    {
        Run("""
            local page = {panel = Host.Panel.Make()}
            page.panel.Closed = function() return page end
            page.movement = Host.LuaToHost.TweenLocalMove(page.panel.Transform, {x = 1, y = 0}, 1, 1, function() return page end)
            Host.LuaToHost.TweenKill(page.movement)
            page.panel:Close()
            pages = setmetatable({page}, {__mode = "v"})
            kept = Host.Panel.Make()
            kept:Close()
            """);
        EngineLoop.Frame(0.1f);
        for (int i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            _lua.Collect();
        }
        Run("hear(#pages) hear(kept.Name) kept:Close() kept.Closed = nil hear(kept.Unknown) hear(tostring(kept))");
        Assert.Equal([0L, null, null, "nil"], _heard);
    }

    [Fact]
    public void CallsFromTheBattleMakeNoGarbage()
    {
        Run("LuaHostBridge = {} function LuaHostBridge.Work(a, b, c, d) last = a end");
        var table = new ScriptTable(_lua);
        void Call(int count)
        {
            for (int i = 0; i < count; i++)
                table.CallFunction("Work", [i, 0.5f, "text", ScriptValue.Host(Troop)]);
        }
        Call(50_000); // until it is compiled
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        Call(10_000);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytes);
        Assert.Equal([9999L], Run("hear(last)"));
    }

    [Fact]
    public void MessagesAndJsonBecomeTables()
    {
        _lua.AddModule("rapidjson", JsonModule.Functions);
        _lua.AddModule("pb", MessageModule.Functions);
        object?[] heard = Run("""
            local json, pb = require "rapidjson", require "pb"
            local data = json.decode('{"name": "战", "list": [1, 2.5, true], "none": null}')
            hear(data.name) hear(data.list[2]) hear(data.none)
            hear(json.encode({list = {1, "two"}}))
            local loop = {} loop.loop = loop
            hear((pcall(json.encode, loop)))

            local bytes = pb.encode("CsPworldLeaveReq", {id = "a", seed = 5, arena = {}, data = {}})
            local message = pb.decode("CsPworldLeaveReq", bytes)
            hear(message.id) hear(message.seed)
            hear((pcall(pb.encode, "Unknown", {})))
            """);
        Assert.Equal(["战", 2.5, null, """{"list":[1,"two"]}""", false, "a", 5L, false], heard);
    }

    public sealed class Panel : Component
    {
        public Action? Closed { get; set; }

        public static Panel Make() => new SceneObject("panel").AddComponent<Panel>();

        public void Close() => SceneObject.DestroyNow();
    }

    public enum Kinds
    {
        None,
        Horse,
    }

    public sealed class Sample
    {
        public static bool Switch;

        public string Name { get; set; } = "new";
        public fix Hp { get; set; } = 2.75f;
        public Kinds Kind => Kinds.Horse;
        public object? Nothing => null;
        public List<int> Items { get; } = [10, 20, 30];
        public Dictionary<uint, string> ById { get; } = new() { [7] = "seven" };

        public static Vector3 Twice(Vector3 vector) => vector * 2f;

        public int Add(int a, int b = 10) => a + b;

        public string Add(string text) => "text " + text;

        public byte Small => 5;
        public ulong Large => 7;
        public Color Tint { get; set; }
        public object? Kept { get; set; }
        public Action<object>? Done { get; set; }

        public string Take(string text, bool flag, int number) => $"{text} {flag} {number}";

        public int CountLetters(string text) => text.Length;

        public string Pick(Kinds kind) => "kind " + kind;

        public string Pick(string text) => "text " + text;

        public string Pick(bool flag) => "switch " + flag;

        public string Pick(float number) => "fraction " + number;

        public string Pick(int number) => "number " + number;

        public void Listen(Action<object> listener) => Done += listener;

        public void Leave(Action<object> listener) => Done -= listener;

        public void Tell() => Done!(this);

        public void Follow(Sample leader) => leader.Tell();

        public void Break() => throw new ArgumentOutOfRangeException();
    }
}
