using System.Globalization;
using CSCommon.Frame;
using Protocol;

namespace Frame;

/// <summary>
/// A battle is its enter response and its frames. For developers the recorder keeps both and writes them into a file for each
/// battle kind. It feeds a stored battle to the frame player as if a server sent it.
/// </summary>
public sealed class GameRecorder(GameFacade facade)
{
    private readonly Queue<CsFrame> _frames = [];
    private CsPworldEnterRes? _dungeonInfo;
    private CsFrame? _lastFrame;
    private fix _elapse;
    private bool _isPlaying;

    /// <summary>The queue holds the frames; otherwise the battle runs on empty ones.</summary>
    private bool _hasLoadedFrames;

    private int _frameIndex;

    /// <summary>{0} is the battle kind.</summary>
    public static string FilePath { get; set; } = Path.Combine(AppPaths.Persistent, "Recorder", "{0}.r");

    public bool IsReplay => facade.LogicFrame.IsReplay;

    private StageProxy Stage => facade.RetrieveProxy<StageProxy>();

    public void Record(CsPworldEnterRes enterResponse)
    {
        // Frames of a battle whose beginning wasn't recorded belong to no other.
        _dungeonInfo = GmTools.Enabled ? enterResponse.Clone() : null;
        _frames.Clear();
        _lastFrame = null;
    }

    public void Record(CsFrame frame)
    {
        if (!GmTools.Enabled)
            return;
        if (_lastFrame?.Index == frame.Index)
            Log.Error($"frame data is dirty  last: {_lastFrame.Index} current: {frame.Index}");
        _lastFrame = frame.Clone();
        _frames.Enqueue(_lastFrame);
    }

    public void GameOver()
    {
        if (!GmTools.Enabled)
            return;
        if (!IsReplay)
        {
            Save();
            return;
        }
        _isPlaying = false;
        Stage.PrintPlayerState();
    }

    /// <summary>Without an enter response or frames, as after a battle of others, there is nothing that could be played again.</summary>
    public void Save()
    {
        if (_dungeonInfo != null && _frames.Count > 0)
        {
            using var bytes = new ByteArray();
            byte[] entry = _dungeonInfo.ToByteArray();
            bytes.WriteInt(entry.Length);
            bytes.WriteMultiBytes(entry);
            bytes.WriteMultiBytes(GetFrameBytes());
            bytes.ResetPosition();
            Write(PathOf(_dungeonInfo.Req?.Type ?? CsPworldType.PworldtypeNone), bytes.ReadAllBytes()!);
        }
        _dungeonInfo = null;
        _frames.Clear();
    }

    /// <summary>The battle ends all the same when there is no room for its recording.</summary>
    private static void Write(string path, byte[] recording)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Delete(path); // nobody shall take an older battle for this one
            SafeFile.Write(path, recording);
            Log.Info("游戏录像已保存 " + path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The battle can't be recorded: " + error.Message);
        }
    }

    public byte[] GetFrameBytes()
    {
        using var bytes = new ByteArray();
        bytes.WriteInt(_frames.Count);
        foreach (CsFrame frame in _frames)
        {
            byte[] body = frame.ToByteArray();
            bytes.WriteInt(body.Length);
            bytes.WriteMultiBytes(body);
        }
        bytes.ResetPosition();
        return bytes.ReadAllBytes()!;
    }

    private static string PathOf(CsPworldType type) => string.Format(CultureInfo.InvariantCulture, FilePath, (int)type);

    public bool Has(CsPworldType type) => File.Exists(PathOf(type));

    /// <summary>A file that is cut short, or whose frames don't rise, is refused.</summary>
    public bool Load(CsPworldType type, out byte[] entryBytes)
    {
        entryBytes = [];
        if (!Has(type))
        {
            Log.Info("没有记录");
            return false;
        }

        ReadOnlySpan<byte> rest = File.ReadAllBytes(PathOf(type));
        entryBytes = Take(ref rest, TakeLength(ref rest)).ToArray();
        CsPworldEnterRes dungeonInfo = ParseEntry(entryBytes);
        int count = TakeLength(ref rest);
        var frames = new List<CsFrame>();
        for (int i = 0; i < count; i++)
        {
            CsFrame frame = CsFrame.Parser.ParseFrom(Take(ref rest, TakeLength(ref rest)));
            if (frame.Index != i)
                throw new InvalidDataException($"frame {frame.Index} stands at place {i}");
            frames.Add(frame);
        }
        if (rest.Length > 0)
            throw new InvalidDataException($"{rest.Length} bytes follow the last frame");

        _dungeonInfo = dungeonInfo;
        SetFrames(frames);
        return true;
    }

    // A response that no stage takes would leave the player waiting for a replay for ever.
    private static CsPworldEnterRes ParseEntry(byte[] bytes)
    {
        CsPworldEnterRes entry = CsPworldEnterRes.Parser.ParseFrom(bytes);
        if (entry.Succ != CsErrorCode.ErrCodeSucc || !StageProxy.CanBePlayed(entry))
            throw new InvalidDataException($"nobody can play {entry.Req?.Type} with {entry.Succ}");
        return entry;
    }

    private static int TakeLength(ref ReadOnlySpan<byte> bytes) =>
        System.Buffers.Binary.BinaryPrimitives.ReadInt32LittleEndian(Take(ref bytes, 4));

    private static ReadOnlySpan<byte> Take(ref ReadOnlySpan<byte> bytes, int length)
    {
        if ((uint)length > (uint)bytes.Length)
            throw new InvalidDataException($"{length} bytes should follow, {bytes.Length} are left");
        ReadOnlySpan<byte> taken = bytes[..length];
        bytes = bytes[length..];
        return taken;
    }

    private void SetFrames(List<CsFrame> frames)
    {
        _frames.Clear();
        foreach (CsFrame frame in frames)
            _frames.Enqueue(frame);
        _hasLoadedFrames = true;
    }

    /// <summary>Prepares the battle in the file of that kind; the scripts then enter the stage.</summary>
    public void ReadyPlayer(CsPworldType type)
    {
        if (IsInStage())
            return;
        byte[] entryBytes;
        try
        {
            if (!Load(type, out entryBytes))
                return;
        }
        catch (Exception e)
        {
            Log.Error("播放失败：" + e.Message);
            return;
        }
        StartReplay(entryBytes);
    }

    /// <summary>Prepares a battle that the record service keeps.</summary>
    public void ReadyPlayer(string recordId, CsPworldType type, Action<bool>? result)
    {
        if (IsInStage())
        {
            result?.Invoke(false);
            return;
        }
        if (string.IsNullOrEmpty(recordId))
        {
            Log.Error("没有战斗回放id");
            result?.Invoke(false);
            return;
        }
        string host = facade.RetrieveProxy<GameStateProxy>().Manager.UploadUrl;
        RecordLoader.Download(host, type, recordId, (success, entryBytes, frameBytes) =>
        {
            // Another battle may have begun meanwhile.
            success = success && !IsInStage() && ReadRecord(entryBytes!, frameBytes);
            result?.Invoke(success);
            if (success)
                StartReplay(entryBytes!);
        });
    }

    private bool IsInStage()
    {
        if (!Stage.IsInStage)
            return false;
        Log.Error("不可在关卡中重播");
        return true;
    }

    private bool ReadRecord(byte[] entryBytes, byte[]? frameBytes)
    {
        CsPworldEnterRes dungeonInfo;
        try
        {
            dungeonInfo = ParseEntry(entryBytes);
        }
        catch (Exception e)
        {
            Log.Error("GameRecord:ReadyPlayer _dungeonInfo: " + e);
            return false;
        }
        _hasLoadedFrames = false;
        if (frameBytes != null)
        {
            try
            {
                if (!FrameTimeline.TryExpand(CsFrameRes.Parser.ParseFrom(frameBytes).Frames, out List<CsFrame> frames))
                    return false;
                SetFrames(frames);
            }
            catch (Exception e)
            {
                Log.Error("GameRecord:ReadyPlayer csFrameRes: " + e);
                return false;
            }
        }
        _dungeonInfo = dungeonInfo;
        return true;
    }

    private void StartReplay(byte[] entryBytes)
    {
        // Whoever leaves a map clears every module, and so would end the replay.
        facade.RetrieveProxy<SandTableProxy>().ExitStage();
        facade.LogicFrame.IsReplay = true;
        _elapse = fix.Zero;
        Stage.MsgPWorldEnterRes(_dungeonInfo!);
        HostLuaBridge.Replay(entryBytes);
    }

    public void Play()
    {
        _frameIndex = 0;
        _isPlaying = true;
    }

    /// <summary>Goes on with a replay that was left after so many frames.</summary>
    public void CatchUp(int count) => facade.LogicFrame.PlayUnseen(TakeFrames(count));

    private IEnumerable<CsFrame> TakeFrames(int count)
    {
        while (count-- > 0 && _frames.TryDequeue(out CsFrame? frame))
            yield return frame;
    }

    /// <summary>Hands the frame player one frame an interval.</summary>
    public void Update(float deltaTime)
    {
        if (!_isPlaying)
            return;
        _elapse += deltaTime;
        if (_elapse < LogicFrame.FrameIntervalF)
            return;
        _elapse -= LogicFrame.FrameIntervalF;
        if (!_hasLoadedFrames)
            facade.LogicFrame.AddFrame(new() { Index = _frameIndex++ });
        else if (_frames.TryDequeue(out CsFrame? frame))
            facade.LogicFrame.AddFrame(frame);
    }

    /// <summary>A recording lives on; only a replay is put away.</summary>
    public void Clear()
    {
        if (!IsReplay)
            return;
        facade.LogicFrame.IsReplay = false;
        _isPlaying = false;
        _dungeonInfo = null;
        _lastFrame = null;
        _frames.Clear();
        _hasLoadedFrames = false;
        _frameIndex = 0;
    }
}
