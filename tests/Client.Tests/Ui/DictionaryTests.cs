namespace Ombrel.Client.Tests.Ui;

public sealed class DictionaryTests : WidgetTest
{
    [Fact]
    public void ANewEntryTakesTheFreedPlace()
    {
        var table = new FloatDictionary { { "A", 1 }, { "B", 2 }, { "C", 3 } };
        Assert.True(table.Remove("B"));
        table.Add("D", 4);
        Assert.Equal(["A", "D", "C"], table.Keys);
        Assert.Equal([1f, 4f, 3f], table.Values);
        for (int i = 0; i < 100; i++)
            table[$"{i}"] = i;
        Assert.Equal(103, table.Count);
        Assert.Equal(57f, table["57"]);
        Assert.Equal("D", table.Keys.ElementAt(1));
        Assert.Throws<ArgumentException>(() => table.Add("D", 5));
        Assert.Throws<KeyNotFoundException>(() => table["?"]);
        SerializableDictionary<string, float>.Enumerator entries = table.GetEnumerator();
        table["A"] = 7;
        Assert.Throws<InvalidOperationException>(() => entries.MoveNext());
        table.Clear();
        Assert.Empty(table);
        Assert.False(table.ContainsKey("A"));
    }

    [Theory]
    [InlineData(0, 3)]
    [InlineData(8, 11)]
    [InlineData(7199369, 7199369)]
    public void SizesArePrimes(int wanted, int size) => Assert.Equal(size, PrimeHelper.GetPrime(wanted));

    [Fact]
    public void ScriptsFindWidgetsByNameAndNumber()
    {
        UiDictionary table = Add<UiDictionary>("Panel", new(100));
        SceneObject first = Add<UiText>("first", new(100)).SceneObject;
        table.AddValue("m_Title", first);
        table.AddValue("m_Title", Add<UiText>("second", new(100)).SceneObject);
        table.AddValue(5, first);
        Assert.Equal("first first nil nil first first", Run(table, """
            hear(it:Get('m_Title'), it:Get(5, 4), it:Get(5, 0), it:Get('m_Title', 'UiText'))
            hear(it:Get('m_Title', Host.ComponentTypeLookup.FindType('UiText')))
            it:Clear() hear(it:Get(5))
            """));
    }

    [Fact]
    public void ACopyKnowsItsOwnWidgets()
    {
        UiItemCell cell = Add<UiItemCell>("Cell", new(100));
        cell.AddValue("m_Name", Add<UiText>("Name", new(100), parent: cell.Transform).SceneObject);
        cell.AddValue(3, cell.SceneObject);
        UiItemCell copy = cell.SceneObject.Clone(Root.Transform).GetComponent<UiItemCell>()!;
        Assert.Equal(copy.Transform, copy.Get("m_Name")!.Transform.Parent);
        Assert.Equal(copy.SceneObject, copy.Get(3));
    }

    [Fact]
    public void EveryWidgetCanBePlacedByScripts()
    {
        foreach (IUiBase widget in (IUiBase[])[
            Add<UiText>("a", new(100)), Add<UiImage>("b", new(100)), Add<UiButton>("c", new(100)), Add<UiSlider>("d", new(100)), Add<UiPanel>("e", new(100))])
        {
            Assert.Equal("80 30 7 9 nil UIFramework", Run(widget, """
                it:SetSize(80, 50) it:SetHeight(30) it:SetAnchoredPositionXY(7, 8) it:SetAnchoredPositionY(9)
                hear(it:GetWidth(), it:GetHeight(), it:GetAnchoredPositionX(), it:GetAnchoredPositionY(), it:GetChild(0), it:GetParent())
                it.UAniamtionAutoClose = true
                """));
            Assert.True(widget.UIBase.UAniamtionAutoClose);
        }
    }
}
