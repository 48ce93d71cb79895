using ClientOnly.Sound;

namespace Ombrel.Client.Tests.View;

/// <summary>What is heard, by the clock of a game without a sound card.</summary>
public sealed class SoundTests : IDisposable
{
    private const string Sounds = """
        1|Assets/Res/Sound/blow.wav|0|1|0||0||0.5
        2|Assets/Res/Sound/blow.wav|0|3|2|1,1|0||1
        3|Assets/Res/Sound/march.wav|1|0|0||0||0.5
        4|Assets/Res/Sound/camp.wav|1|0|0|2,2|0||1
        5|Assets/Res/Sound/click.wav|2|1|0||1||1
        6|Assets/Res/Sound/horn.wav|2|1|0||5||1
        7|Assets/Res/Sound/gone.wav|0|1|0||0||1
        8|Assets/Res/Sound/blow.wav|0|0|0||0||1
        """;

    private readonly ViewGame _game = new(("Sound", Sounds));
    private readonly SoundMediator _sound;
    private readonly AudioComponent _unit = new();

    public SoundTests()
    {
        _sound = _game.Get<SoundMediator>();
        _game.AddClip("Sound/blow.wav", 2f);
        _game.AddClip("Sound/march.wav", 4f);
        _game.AddClip("Sound/camp.wav", 4f);
        _game.AddClip("Sound/click.wav", 1f);
        _game.AddClip("Sound/horn.wav", 1f);
        _unit.InitAudio(false);
    }

    private static AudioSource Music => SceneObject.Find("/MainCamera/Animator/Camera")!.GetComponent<AudioSource>()!;

    private static AudioSource Interface => SceneObject.Find("/UICamera")!.GetComponent<AudioSource>()!;

    private static List<AudioSource> Sources => SceneObject.Find("/AudioLib")?.GetComponentsInChildren<AudioSource>() ?? [];

    private static int Playing => Sources.Count(source => source.IsPlaying);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void NoMoreThanFiveCopiesRunAtOnce()
    {
        for (int i = 0; i < 7; i++)
            _sound.PlaySound(1, _unit);
        _game.Run(0.5f);
        Assert.Equal(5, Playing);
        Assert.Equal(0.5f, Sources[0].Volume);

        var troop = new AudioComponent();
        troop.InitAudio(noCountLimit: true);
        _sound.PlaySound(1, troop);
        Assert.Equal(6, Playing);

        _game.Run(2.1f);
        Assert.Equal(0, Playing);
        _sound.PlaySound(1, _unit);
        Assert.Equal((1, 6), (Playing, Sources.Count)); // one of the old sources serves again
    }

    [Fact]
    public void SoundsWithPausesWaitAndRepeat()
    {
        _sound.PlaySound(2, _unit);
        var heard = new List<float>();
        var other = new AudioComponent();
        bool wasPlaying = false;
        for (float time = 0f; time < 15f; time += 0.1f)
        {
            _ = other.CreateAudio; // takes what is silent and free
            _game.Run(0.1f, 0.1f);
            if (Playing > 0 && !wasPlaying)
                heard.Add(MathF.Round(time, 1));
            wasPlaying = Playing > 0;
        }
        Assert.Equal(3, heard.Count);
        Assert.InRange(heard[0], 1.9f, 2.2f);
        Assert.InRange(heard[1] - heard[0], 2.8f, 3.2f); // the clip and a second of silence
        Assert.InRange(heard[2] - heard[1], 2.8f, 3.2f);
    }

    [Fact]
    public void SoundsEndWithTheirObject()
    {
        _sound.PlaySound(8, _unit);
        _sound.PlaySound(2, _unit);
        _game.Run(3f);
        Assert.Equal(2, Playing);
        _unit.StopAudio();
        _game.Run(8f);
        Assert.Equal(0, Playing);

        // What loads when its object goes isn't heard on the source's next owner.
        _game.Facade.DispatchEvent(MEventType.ExitScene);
        Assert.Null(SceneObject.Find("/AudioLib"));
        _sound.PlaySound(8, _unit);
        _game.Run(0.1f);
        Assert.Empty(Sources);
    }

    [Fact]
    public void MusicFadesFromPieceToPieceAndRepeats()
    {
        _sound.PlayMapBGM(3);
        _game.Run(0.6f);
        Assert.InRange(Music.Volume, 0.15f, 0.35f);
        Assert.Equal(Music.Volume, ((HeadlessAudio)Platform.Audio).Latest!.Volume);
        _game.Run(0.6f);
        Assert.Equal(0.5f, Music.Volume);
        _game.Run(8f);
        Assert.True(Music.IsPlaying);

        _sound.PlayMapBGM(4);
        AudioClip march = Music.Clip!;
        _game.Run(0.9f);
        Assert.Same(march, Music.Clip);
        Assert.InRange(Music.Volume, 0.01f, 0.2f);
        _game.Run(0.3f);
        Assert.NotSame(march, Music.Clip);
        Assert.InRange(Music.Volume, 0f, 0.3f);
        _game.Run(1f);
        Assert.Equal(1f, Music.Volume);
        _game.Run(3f);
        Assert.False(Music.IsPlaying); // two seconds of silence between two plays
        _game.Run(2f);
        Assert.True(Music.IsPlaying);

        _sound.StopSound(4);
        _game.Run(10f);
        Assert.False(Music.IsPlaying);

        _sound.MuteBGM = true;
        _sound.MuteBGM = false;
        _game.Run(0.1f);
        Assert.True(Music.IsPlaying);
    }

    [Fact]
    public void ImportantSoundsOfTheInterfaceAreNotCutOff()
    {
        _sound.PlaySound(6, false);
        _game.Run(0.1f);
        AudioClip horn = Interface.Clip!;
        _sound.PlaySound(5, false);
        _game.Run(0.1f);
        Assert.Same(horn, Interface.Clip);
        _game.Run(1f);
        _sound.PlaySound(5, false);
        _game.Run(0.1f);
        Assert.NotSame(horn, Interface.Clip);
        Assert.True(Interface.IsPlaying);
    }

    [Fact]
    public void MissingClipIsToldOnce()
    {
        for (int i = 0; i < 4; i++)
        {
            _sound.PlaySound(7, _unit);
            _game.Run(0.1f);
        }
        Assert.Equal(0, Playing);
        Assert.Single(_game.Complaints, text => text.Contains("gone.wav"));
    }
}
