using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class ImageTests : WidgetTest
{
    private const string First = "Assets/Res/UI/Shapes.png", Second = "Assets/Res/UI/Home.png";

    [Fact]
    public void TheNewestPictureWins()
    {
        UiImage image = Add<UiImage>("Picture", new(100));
        Run(image, $"it:SetAlpha(1) it:SetImage('{First}', function(o) hear('first') end, true) it:SetImage('{Second}', function(o) hear(o) end, true)");
        Assert.Equal(0f, image.Color.A);
        Frames(10);
        Assert.Equal("Picture", Listen());
        Assert.Equal((Second, 1f, new Vector2(1080, 1920)), (image.Sprite!.Name, image.Color.A, image.RectTransform.SizeDelta));
        Run(image, $"it:SetImage('{First}', nil, false) it:SetImage('')");
        Frames(10);
        Assert.Null(image.Sprite);
    }

    [Fact]
    public void AnEmptiedPictureStaysEmptyAndHoldsNoPanelBack()
    {
        UiPanel panel = Add<UiPanel>("Waiting", new(500));
        panel.NeedLoad = true;
        UiImage picture = Add<UiImage>("Picture", new(100), parent: panel.Transform);
        (picture.DynamicLoad, picture.DynamicLoadPath) = (true, First);
        panel.OnInit(null);
        panel.OnOpen(null);
        Run(panel, "it:SetPreprocessAssetFinishCallBack(function() hear('ready') end)");
        Frames(2);
        // Scripts also empty a picture to show another one, which the panel waits for.
        Assert.Equal("", Run(picture, $"it:SetImage('') it:SetImage('{First}')"));
        Run(picture, "it:SetImage('')");
        Frames(1);
        Assert.Equal("ready", Listen());
        picture.SceneObject.SetActive(false);
        picture.SceneObject.SetActive(true);
        Frames(10);
        Assert.Null(picture.Sprite);
    }

    [Theory]
    [InlineData($"it:SetImage('{Second}')", "ready")]
    [InlineData($"it:SetImage('{Second}') it:SetImage('')", "ready")]
    [InlineData("it:ClearDynamicLoadImage()", "")]
    public void APanelWaitsOnlyForWhatWasNotSettledBeforeItOpens(string script, string heard)
    {
        UiPanel panel = Add<UiPanel>("Waiting", new(500));
        panel.NeedLoad = true;
        UiImage picture = Add<UiImage>("Picture", new(100), parent: panel.Transform);
        (picture.DynamicLoad, picture.DynamicLoadPath) = (true, First);
        picture.StartDynamicLoadImage();
        Run(picture, script);
        Frames(10);
        panel.OnInit(null);
        panel.OnOpen(null);
        Run(panel, "it:SetPreprocessAssetFinishCallBack(function() hear('ready') end)");
        Frames(2);
        Assert.Equal(heard, Listen());
    }

    [Fact]
    public void ARawImageTellsTwiceAndKeepsItsPictureAsLongAsItShowsIt()
    {
        UiRawImage image = Add<UiRawImage>("Picture", new(100));
        Run(image, $"it:SetImage('{First}', function(o) hear(o) end)");
        Frames(10);
        Assert.Equal("Picture Picture", Listen());
        Texture first = image.Texture!;
        Assert.Equal((First, false), (first.Name, first.Released));
        Run(image, $"it:SetImage('{Second}')");
        Frames(10);
        Texture second = image.Texture!;
        Assert.Equal((true, false), (first.Released, second.Released));
        image.SceneObject.DestroyNow();
        Assert.True(second.Released);
    }

    [Fact]
    public void AMaterialComesBackByItself()
    {
        UiImage image = Add<UiImage>("Picture", new(100));
        Run(image, "it:SetMaterial('Assets/Res/Material/ImageGrey.mat', function() hear('grey') end, 0.5, false)");
        Frames(10);
        Assert.Equal("grey", Listen());
        Assert.NotNull(image.Material);
        Frames(40);
        Assert.Null(image.Material);
    }

    [Fact]
    public void AFillingTellsItsWay()
    {
        UiImage image = Add<UiImage>("Bar", new(100));
        (image.Mode, image.FillAmount) = (ImageMode.Filled, 0f);
        Run(image, "it:DoFillAmount(1, 0.5, function(v) hear(v) end, function(v) hear('end') hear(v) end)");
        Frames(60);
        Assert.Equal(["1", "end", "1"], Heard[^3..]);
        Assert.InRange(Heard.Count, 30, 34);
        Assert.Equal("FF0000", Run(image, "it:SetColor('red') hear(it:GetColorString())"));
    }

    [Fact]
    public void ASliderGlidesAndAnswersItsHandle()
    {
        UiSlider slider = Add<UiImage>("Slider", new(200, 40)).SceneObject.AddComponent<UiSlider>();
        Run(slider, """
            it:onBeginDragListener(function() hear('begin') end) it:onEndDragListener(function() hear('end') end)
            it:DoValue(2, 0.1, nil, function(v) hear(v) end)
            """);
        Frames(10);
        Assert.Equal("1", Listen());
        Drag(new(540, 960), new(50, 0));
        Assert.Equal("begin end", Listen());
        Assert.Equal(0.75f, slider.Value, 2);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("Server 3")]
    public void ADropdownBeginsWithItsFirstChoiceInThePlayersLanguage(string? written)
    {
        Frames(3);
        UiButton head = Add<UiImage>("Head", new(100)).SceneObject.AddComponent<UiButton>();
        UiText title = Add<UiText>("Title", new(100), parent: head.Transform);
        var holder = new SceneObject("Dropdown", Root.Transform);
        holder.SetActive(false);
        UiDropdownItem item = Add<UiDropdownItem>("Item", new(100), parent: written == null ? holder.Transform : Root.Transform);
        item.m_Text = Add<UiText>("Text", new(100), parent: item.Transform);
        (item.m_Text.UseLocalization, item.m_Text.LocalizationKey) = (true, "167");
        item.m_Text.SetText(written);
        UiDropdown dropdown = holder.AddComponent<UiDropdown>();
        (dropdown.HeadBtn, dropdown.DropdownItems) = (head, [item]);
        holder.SetActive(true);
        Assert.NotEmpty(title.Text);
        Assert.Equal(written ?? UIFramework.Localization!.GetString("167"), title.Text);
    }

    [Theory]
    [InlineData(UiDropdown.DropdownDirection.Down, 0, -200)]
    [InlineData(UiDropdown.DropdownDirection.Right, 200, 0)]
    public void ADropdownOpensAndChooses(UiDropdown.DropdownDirection direction, float x, float y)
    {
        UiButton head = Add<UiImage>("Head", new(100)).SceneObject.AddComponent<UiButton>();
        Add<UiText>("Title", new(100), parent: head.Transform).RaycastTarget = false;
        UiDropdownItem item = Add<UiImage>("Item", new(100)).SceneObject.AddComponent<UiDropdownItem>();
        item.m_Text = Add<UiText>("Text", new(100), parent: item.Transform);
        item.m_Text.RaycastTarget = false;
        var holder = new SceneObject("Dropdown", Root.Transform);
        holder.SetActive(false);
        UiDropdown dropdown = holder.AddComponent<UiDropdown>();
        (dropdown.HeadBtn, dropdown.ItemTemplate, dropdown.Direction) = (head, item, direction);
        holder.SetActive(true);
        Run(dropdown, """
            it:SetRefreshDelegate(function(item, index) item.Text:SetText('choice ' .. index) end) it:ResetCount(3)
            it:SetLuaClickListener(function(index, item) hear(index) end)
            """);
        item.SceneObject.SetActive(false);
        Frames(1);
        Click(new(540, 960));
        Frames(60);
        UiDropdownItem last = dropdown.GetItem(2)!;
        Assert.Equal(new(x, y), last.RectTransform.AnchoredPosition);
        Click(new(540 + x, 960 + y));
        Assert.Equal("2", Listen());
        Assert.Equal((2, "choice 2"), (dropdown.Index, head.ButtonText!.Text));
        Frames(60);
        Assert.Equal((Vector2.Zero, 0f), (last.RectTransform.AnchoredPosition, last.GetComponent<CanvasGroup>()!.Alpha));
    }
}
