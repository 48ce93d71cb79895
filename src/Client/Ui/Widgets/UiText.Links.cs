using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace ClientOnly.UI;

// Links and pictures: <a link=shop>the shop</a> and <quad name=ATLAS|SPRITE width=24 height=24 />.
public partial class UiText
{
    private const int UnreadableSize = 16;

    private readonly List<LinkInfo> _mLinkInfos = [];
    private readonly List<UiImage> _imagesPool = [];
    private string _originText = "", _outputText = "", _customLinkColor = "blue";
    private bool _isShowing, _hasNewColor;

    /// <summary>Shows pictures in place of their tags.</summary>
    [Stored] public bool UseLinkImage { get; set; }

    /// <summary>Shows links in place of their tags.</summary>
    [Stored] public bool UseLinkText { get; set; }

    internal IReadOnlyList<LinkInfo> Links
    {
        get
        {
            MeasureLinks();
            return _mLinkInfos;
        }
    }

    [GeneratedRegex(@"<quad name=(.+?) width=(\d*\.?\d+%?) height=(\d*\.?\d+%?) />", RegexOptions.Singleline)]
    private static partial Regex ImageRegex { get; }

    [GeneratedRegex(@"<a link=([^>\n\s]+)>(.*?)(</a>)", RegexOptions.Singleline)]
    private static partial Regex LinkRegex { get; }

    /// <summary>Seen from the next change of the text or its look on.</summary>
    public void SetLinkColor(string color) => (_customLinkColor, _hasNewColor) = (color, true);

    public override void MarkMeshDirty()
    {
        base.MarkMeshDirty();
        if (_hasNewColor && !_isShowing && ShowsOriginText)
            ShowOriginText();
    }

    /// <summary>The text with colours in place of the links, which it notes down.</summary>
    protected virtual string GetOutputText(string text)
    {
        _mLinkInfos.Clear();
        var output = new StringBuilder();
        int rest = 0;
        foreach (Match link in LinkRegex.Matches(text))
        {
            output.Append(text, rest, link.Index - rest).Append("<color=").Append(_customLinkColor).Append('>');
            int start = output.Length;
            output.Append(link.Groups[2].ValueSpan);
            _mLinkInfos.Add(new(link.Groups[1].Value, start, output.Length));
            output.Append("</color>");
            rest = link.Index + link.Length;
        }
        return output.Append(text, rest, text.Length - rest).ToString();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        base.BuildMesh(mesh);
        if (UseLinkImage)
            PlaceImages();
    }

    /// <summary>Nobody has written something else over it.</summary>
    private bool ShowsOriginText => _originText.Length > 0 && Text == _outputText;

    private void ShowOriginText()
    {
        (_isShowing, _hasNewColor) = (true, false);
        Text = _outputText = GetOutputText(_originText);
        ShowImages();
        _isShowing = false;
    }

    private void ShowImages()
    {
        if (!UseLinkImage || !SceneObject.Alive())
            return;
        int count = 0;
        foreach (Match tag in ImageRegex.Matches(_originText))
            ShowImage(ImageAt(count++), tag);
        for (int i = count; i < _imagesPool.Count; i++)
        {
            if (_imagesPool[i].Alive())
                _imagesPool[i].Enabled = false;
        }
    }

    private UiImage ImageAt(int index)
    {
        _imagesPool.RemoveAll(static image => !image.Alive());
        // A template's own, or those of the text that this one was copied from.
        if (_imagesPool.Count == 0)
            SceneObject.GetComponentsInChildren(_imagesPool);
        if (index < _imagesPool.Count)
            return _imagesPool[index];
        var made = new SceneObject("Picture", Transform, rect: true) { Layer = SceneObject.Layer };
        UiImage image = made.AddComponent<UiImage>();
        _imagesPool.Add(image);
        return image;
    }

    private void ShowImage(UiImage image, Match tag)
    {
        string name = tag.Groups[1].Value;
        if (image.Sprite == null || image.SceneObject.Name != name || image.GetCacheTextureAssetName().Length == 0)
        {
            // A sprite's own name doesn't tell its atlas.
            image.SceneObject.Name = name;
            string[] parts = name.Split('|');
            if (parts is ["", _, var path, ..])
                image.SetImageHost(path, null, loadIsSynNativeSize: false, isLocalized: false, releaseAndDestroy: true);
            else if (parts is [var atlas, var sprite, ..])
                image.SetImageHost(atlas, sprite, null, loadIsSynNativeSize: false);
        }
        image.RectTransform.SizeDelta = SizeOf(tag);
        image.RaycastTarget = RaycastTarget;
        image.Enabled = true;
    }

    private static Vector2 SizeOf(Match tag)
    {
        if (int.TryParse(tag.Groups[2].ValueSpan, NumberStyles.None, null, out int width) &&
            int.TryParse(tag.Groups[3].ValueSpan, NumberStyles.None, null, out int height))
        {
            return new(width, height);
        }
        Log.Warning("无法正常解析大小");
        return new(UnreadableSize);
    }

    private void PlaceImages()
    {
        int next = 0;
        foreach (TextLayout.Character character in Layout.Characters)
        {
            if (character.PictureHeight <= 0f || next >= _imagesPool.Count)
                continue;
            UiImage image = _imagesPool[next++];
            if (!image.Alive())
                continue;
            TextLayout.Line line = Layout.Lines[character.Line];
            Vector2 start = LineStart(line);
            float bottom = start.Y + line.Top - line.Base;
            Vector3 place = new(start.X + character.X + character.Width / 2f, bottom + character.PictureHeight / 2f, 0f);
            if (image.Transform.LocalPosition != place)
                image.Transform.LocalPosition = place;
        }
    }

    /// <summary>At most one link hears of it.</summary>
    private void TellLink(CallBackType type, PointerData e)
    {
        if (_mLinkInfos.Count == 0 || !ShowsOriginText || !RectTransform.ScreenToLocal(e.Position, e.Camera, out Vector2 point))
            return;
        foreach (LinkInfo link in Links)
        {
            foreach (Rect box in link.Boxes)
            {
                if (!box.Contains(point))
                    continue;
                _callBackListener.CallLua(type, InstanceId, link.Name);
                return;
            }
        }
    }

    private void MeasureLinks()
    {
        TextLayout layout = Layout;
        foreach (LinkInfo link in _mLinkInfos)
        {
            link.Boxes.Clear();
            int drawn = 0, first = -1, line = -1;
            foreach (TextLayout.Character character in layout.Characters)
            {
                if (character.Source >= link.TextEnd)
                    break;
                bool isDrawn = character.Rune > 0 && !(character.Rune < char.MaxValue && char.IsWhiteSpace((char)character.Rune));
                if (character.Source >= link.TextStart && isDrawn)
                {
                    if (first < 0)
                        first = drawn;
                    AddToBox(link.Boxes, character, layout.Lines[character.Line], isNewLine: character.Line != line);
                    line = character.Line;
                }
                if (isDrawn)
                    drawn++;
            }
            (link.StartIndex, link.EndIndex) = first < 0 ? (4 * drawn, 4 * drawn - 1) : (4 * first, 4 * drawn - 1);
        }
    }

    private void AddToBox(List<Rect> boxes, TextLayout.Character character, TextLayout.Line line, bool isNewLine)
    {
        Vector2 start = LineStart(line);
        float left = start.X + character.X, right = left + character.Width;
        if (isNewLine)
            boxes.Add(new(left, start.Y - line.Height, character.Width, line.Height));
        else
            boxes[^1] = boxes[^1] with { Width = right - boxes[^1].X };
    }
}
