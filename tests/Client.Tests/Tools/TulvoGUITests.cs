using Ombrel.Client.Tests.Engine;
using Tulvo.Runtime;

namespace Ombrel.Client.Tests.Tools;

public class TulvoGUITests : WindowTest
{
    [Fact]
    public void ThePanelShowsWhatWasSentAndReceived()
    {
        byte[] frame = Encoder.Encode(5100, "Hi"u8.ToArray());
        Assert.Equal("06-00-EC-13-48-69 (bytes: 6)", TulvoGUI.Dump(frame));
        Assert.Equal("Hi", TulvoGUI.GetMessage(frame));
        Assert.Throws<ArgumentOutOfRangeException>(() => TulvoGUI.GetMessage([9, 0, 0xEC, 0x13, 0x48]));
    }

    [Fact]
    public void ThePanelLiesOverTheGameWhileItIsEnabled()
    {
        var seen = new Picture[2];
        InWindow(() =>
        {
            SceneManager.Reset();
            TulvoGUI panel = new SceneObject("Panel").AddComponent<TulvoGUI>();
            for (int i = 0; i < 2; i++)
            {
                void Look() => seen[i] = Platform.Graphics.Capture();
                EngineLoop.Frame(1f / 60);
                EngineLoop.Drawn += Look;
                EngineLoop.Frame(1f / 60);
                EngineLoop.Drawn -= Look;
                panel.Enabled = false;
            }
            SceneManager.Reset();
        });
        Keep("acceleration", seen[0]);
        Assert.True(seen[0][200, 210].B > seen[0][200, 210].R + 0.1f); // the title bar is blue
        Assert.Equal(seen[1][10, 10], seen[1][200, 210]);
    }
}
