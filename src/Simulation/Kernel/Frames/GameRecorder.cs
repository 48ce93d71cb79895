using Ombrel.Kernal;
using Protocol;

namespace Frame;

/// <summary>Records battles and plays them again.</summary>
public sealed class GameRecorder
{
    private static GameRecorder? _instance;

    public static GameRecorder Instance => _instance ??= new();

    // TODO stage
    public void Init(GameFacade facade)
    {
    }

    public void Update(float deltaTime)
    {
    }

    public void Record(CsFrame frame)
    {
    }

    public void Play()
    {
    }

    public void GameOver()
    {
    }

    public void Clear()
    {
    }

    public static void Destroy() => _instance = null;
}
