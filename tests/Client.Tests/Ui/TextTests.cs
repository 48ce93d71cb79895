using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class TextTests : WidgetTest
{
    private UiText AddText(float width = 1000)
    {
        UiText text = Add<UiText>("Text", new(width, 200));
        text.FontSize = 40;
        return text;
    }

    [Fact]
    public void AClickOnALinkTellsItsName()
    {
        UiText text = AddText();
        text.UseLinkText = true;
        Run(text, """
            it:SetText('Pizza shop, go to <a link=shop>the shop</a> or <a link=camp>the shop</a>')
            it:SetLuaClickListener(function(t) hear(t) end) it:SetOnLinkClick(function(name) hear(name) end)
            """);
        Assert.Equal("Pizza shop, go to <color=blue>the shop</color> or <color=blue>the shop</color>", text.GetText());
        Frames(1);
        foreach (LinkInfo link in text.Links)
        {
            Rect box = Assert.Single(link.Boxes);
            Click(new Vector2(540, 960) + box.Center);
            Assert.Equal("Text " + link.Name, Listen());
        }
        Click(new(60, 960 + 90));
        Assert.Equal("Text", Listen());
    }

    [Theory]
    [InlineData("Go to <a link=shop>the shop</a> now", 16, 43)]
    [InlineData("<size=60>Go to</size> <a link=shop>the shop</a> now", 16, 43)]
    [InlineData("<quad name=a|b width=24 height=24 /><a link=shop>商店</a>", 4, 11)]
    public void ALinkKnowsItsCorners(string written, int start, int end)
    {
        UiText text = AddText();
        (text.UseLinkText, text.UseLinkImage) = (true, true);
        text.SetText(written);
        Assert.Equal((start, end), (text.Links[0].StartIndex, text.Links[0].EndIndex));
    }

    [Fact]
    public void ALinkOverTwoLinesHasTwoBoxes()
    {
        UiText text = AddText(width: 300);
        text.UseLinkText = true;
        text.SetText("一二三四<a link=x>五六七八九十</a>");
        Assert.Equal(2, text.Links[0].Boxes.Count);
    }

    [Fact]
    public void APictureStandsInPlaceOfItsTag()
    {
        UiText text = AddText();
        text.UseLinkImage = true;
        text.SetText("金<quad name=|x|Assets/Res/UI/Shapes.png width=60 height=30 />币");
        Frames(5);
        UiImage picture = text.SceneObject.GetComponentInChildren<UiImage>()!;
        Assert.NotNull(picture.Sprite);
        Assert.Equal(new Vector2(60, 30), picture.RectTransform.Rect.Size);
        Vector2 start = text.LineStart(text.Layout.Lines[0]);
        Assert.Equal(start.X + text.Layout.Characters[0].Width + 30, picture.Transform.LocalPosition.X, 1);
        text.SetText("金币");
        Assert.False(picture.Enabled);
    }

    [Fact]
    public void APictureInALabelLetsClicksThroughAndIsCopiedWithIt()
    {
        UiButton button = Add<UiButton>("Buy", new(400, 100));
        button.SceneObject.AddComponent<UiImage>();
        Run(button, "it:SetLuaClickListener(function() hear('bought') end)");
        UiText price = Add<UiText>("Price", new(400, 100), parent: button.Transform);
        (price.UseLinkImage, price.RaycastTarget, price.Alignment) = (true, false, Alignment.MiddleLeft);
        const string Coin = "<quad name=|x|Assets/Res/UI/Shapes.png width=80 height=80 />";
        price.SetText(Coin + " 500");
        Frames(5);
        Click(new(380, 960));
        Assert.Equal("bought", Listen());

        UiText copy = price.SceneObject.Clone(Root.Transform).GetComponent<UiText>()!;
        copy.SetText("500 " + Coin);
        Frames(5);
        Assert.Single(copy.SceneObject.GetComponentsInChildren<UiImage>());
    }

    [Fact]
    public void TextsAreWrittenWithLoadedFonts()
    {
        string root = Content.Root, folder = Directory.CreateTempSubdirectory().FullName;
        Directory.CreateDirectory(Path.Combine(folder, "Font"));
        File.WriteAllBytes(Path.Combine(folder, "Font", "Wide.ttf"), FontWithWidth(3));
        File.WriteAllBytes(Path.Combine(folder, "Font", "Wider.ttf"), FontWithWidth(5));
        Content.Root = folder;
        try
        {
            UiText own = AddText(), plain = AddText();
            (own.Text, plain.Text) = ("A", "A");
            float usual = own.Layout.Size.X;
            own.SetFont("Wide.ttf");
            Frames(5);
            Assert.Equal((120f, usual), (own.Layout.Size.X, plain.Layout.Size.X));
            UIFramework.AssetBridge!.LoadMainFont("Wider.ttf");
            Frames(5);
            Assert.Equal((120f, 200f), (own.Layout.Size.X, plain.Layout.Size.X));
            own.SetFont("Wider.ttf");
            Frames(5);
            Assert.Equal((200f, 0), (own.Layout.Size.X, AssetsFactory.Instance.RefCountOf("Assets/Res/Font/Wide.ttf")));
            own.SceneObject.DestroyNow();
            UIFramework.AssetBridge.Shutdown();
            Assert.Equal((usual, 0), (plain.Layout.Size.X, AssetsFactory.Instance.RefCountOf("Assets/Res/Font/Wider.ttf")));
        }
        finally
        {
            Content.Root = root;
            Content.Clear();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>A font whose characters are all as many times as wide as high.</summary>
    private static byte[] FontWithWidth(int width)
    {
        static byte[] Words(params int[] values) => [.. values.SelectMany(static value => new[] { (byte)(value >> 8), (byte)value })];
        (string Tag, byte[] Data)[] tables =
        [
            ("cmap", Words(0, 1, 3, 10, 0, 12, 12, 0, 0, 28, 0, 0, 0, 1, 0, 32, 0, 126, 0, 1)),
            ("head", Words([.. new int[9], 1000, .. new int[17]])), ("hhea", Words([0, 0, 800, -200, .. new int[13], 1])), ("hmtx", Words(width * 1000, 0)),
        ];
        var font = new List<byte>(Words(0, 1, tables.Length, 0, 0, 0));
        int at = 12 + 16 * tables.Length;
        foreach ((string tag, byte[] data) in tables)
        {
            font.AddRange([.. System.Text.Encoding.ASCII.GetBytes(tag), .. Words(0, 0, 0, at, 0, data.Length)]);
            at += data.Length;
        }
        return [.. font, .. tables.SelectMany(static table => table.Data)];
    }

    [Fact]
    public void AFieldThatWasHiddenWhileInUseTakesTextAgain()
    {
        UiInputField field = Add<UiInputField>("Field", new(500, 80));
        field.SceneObject.AddComponent<UiImage>();
        foreach (string typed in (string[])["ab", "cd"])
        {
            field.SceneObject.SetActive(false);
            field.SceneObject.SetActive(true);
            Click(new(540, 960));
            Platform.Input.FeedText(typed);
            Frames(2);
        }
        Assert.Equal("abcd", field.Text);
    }

    [Fact]
    public void ANumberCountsUpWithZerosInFront()
    {
        UiText text = AddText();
        Run(text, "it:JumpToNumber(0, 2.25, 0.5, 1, 4, function() hear('end') end, function(t) hear(t) end)");
        Frames(60);
        Assert.All(Heard.SkipLast(1), static shown => Assert.Equal(4, shown.Length));
        Assert.Equal("end", Heard[^1]);
        Assert.Equal("2.2", text.Text);
    }

    [Fact]
    public void WordsHaveAPlaceInTheWorld()
    {
        UiText text = AddText();
        text.Text = "<color=red>Hello</color> world";
        (Vector3 first, Vector3 second) = (text.GetPosAtText("Hello"), text.GetPosAtText("world"));
        Assert.True(first.X < second.X && first.X > 40);
        Assert.Equal(text.Transform.Position, text.GetPosAtText("nothing"));
        Assert.Equal("Hello bWorld/b", text.GetInputText("<color=red>Hello</color> <b>World</b>"));
    }

    [Theory]
    [InlineData(UiInputField.SplitType.UTF8, "abcde", "abcd")]
    [InlineData(UiInputField.SplitType.UTF8, "战斗吧", "战斗")]
    [InlineData(UiInputField.SplitType.UTF8, "a😀b", "a")] // never half a character
    [InlineData(UiInputField.SplitType.Unicode, "éééé", "éééé")]
    [InlineData(UiInputField.SplitType.Ascii, "a?bc", "a?b")]
    [InlineData((UiInputField.SplitType)9, "abc", "")]
    public void AFieldKeepsItsTextShort(UiInputField.SplitType type, string typed, string kept)
    {
        UiInputField field = Add<UiInputField>("Field", new(500, 80));
        (field.m_IsLimitLength, field.m_LimitByteLength, field.m_SplitType) = (true, 4, type);
        string heard = Run(field, $"it:OnChanageListenerUpdate(function(f) hear(f.Text) end) it:SetText('{typed}')");
        Assert.Equal(kept, field.Text);
        Assert.Equal(typed == kept ? kept : $"{kept} {kept}", heard); // a cut is a change too
    }

    [Theory]
    [InlineData("{@123", 0, false)] // a token counts nothing
    [InlineData("{@12}x", 5, true)] // it ended: all of it counts
    [InlineData("{@12}x", 6, false)]
    [InlineData("ab{@123", 6, true)]
    [InlineData("", 0, false)]
    public void TokensDontCountAsText(string text, int limit, bool isFull) =>
        Assert.Equal(isFull, Add<UiInputField>("Field", new(500, 80)).IsBytesFullPro(text, limit));
}
