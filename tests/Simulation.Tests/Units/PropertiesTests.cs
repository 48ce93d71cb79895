using static CSCommon.Role.Data.Properties;

namespace Ombrel.Simulation.Tests.Units;

public class PropertiesTests
{
    public PropertiesTests()
    {
        // 10 is a percentage, 47 and 48 have weights of 0.5 and 2
        ReadDefinitions([["1", "0", "1"], ["4", "0", "1"], ["10", "0", "1"], ["47", "5000", "0"], ["48", "20000", "0"], ["49", "0", "0"]]);
    }

    [Theory]
    [InlineData(10, 2500, 0.25)]
    [InlineData(47, 2500, 2500)]
    [InlineData(47, 0, 7)] // a zero leaves what was there
    [InlineData(47, 3_000_000_000, 2147483647)] // too large for a whole number of 32 bits
    [InlineData(47, -3_000_000_000, -2147483647)]
    public void ServerValuesAreClampedAndPercentagesAreFractions(int id, long value, double expected)
    {
        var properties = new Properties { MaxHp = 7 };

        properties.Copy([new CsAttrAtom { Id = id, Value = value }]);

        Assert.Equal((fix)expected, properties[(Property)id]);
    }

    [Fact]
    public void UnknownServerKeysChangeNothingAndKeysWithoutDefinitionAreReportedOnce()
    {
        var errors = new List<string>();
        Action<LogLevel, string> listener = (level, text) => errors.Add(text);
        Log.Written += listener;
        var properties = new Properties();

        properties.Copy([new CsAttrAtom { Id = 0, Value = 5 }, new CsAttrAtom { Id = 92, Value = 5 }, new CsAttrAtom { Id = -1, Value = 5 }]);
        Assert.All(properties, pair => Assert.Equal(fix.Zero, pair.Value));
        Assert.Empty(errors);

        properties.Copy([new CsAttrAtom { Id = 60, Value = 5 }, new CsAttrAtom { Id = 60, Value = 6 }]);
        Log.Written -= listener;
        Assert.Equal((fix)6, properties.BeBurnIncDamage);
        Assert.Single(errors);
    }

    [Fact]
    public void PercentagesOfHitPointsBecomeAmountsByTheSetsOwnPercentage()
    {
        var properties = new Properties { [Property.MaxHpPercentage] = fix.One / 4, MaxHp = 100 };

        Assert.Equal((Property.MaxHp, fix.One / 8), properties.Convert(Property.MaxHpPercentage, fix.Half));
        Assert.Equal((Property.DecDamage, fix.Half), properties.Convert(Property.DecDamage, fix.Half));

        properties.Add([null, new BuffData.PropertyInfo(Property.MaxHpPercentage, 8), new BuffData.PropertyInfo(Property.Armor, 3)]);
        Assert.Equal((fix)102, properties.MaxHp);
        Assert.Equal((fix)3, properties.Armor);
    }

    [Fact]
    public void PowerWeighsOnlyTheListedAttributes()
    {
        var properties = new Properties { MaxHp = 1000, Damage = 100, Armor = 5000 };

        Assert.Equal((fix)700, properties.CalculatePower());
    }

    [Fact]
    public void BossBonusIsTheHeroBonus()
    {
        var properties = new Properties { [Property.IncDamageToBoss] = 9 };
        Assert.Equal(fix.Zero, properties.IncDamageToBoss);

        properties.IncDamageToBoss = 3;
        Assert.Equal((fix)3, properties.IncDamageToHero);
    }

    [Fact]
    public void BadKeysAreNamedInTheLog()
    {
        var errors = new List<string>();
        Action<LogLevel, string> listener = (level, text) => errors.Add(text);
        Log.Written += listener;
        bool[] valid = [IsValid(Property.End), IsValid(Property.None), IsValid((Property)92)];
        Log.Written -= listener;

        Assert.Equal([true, false, false], valid);
        Assert.Equal(["属性id配置错误：None", "属性id配置错误：92"], errors);
    }

    [Fact]
    public void RecorderGivesBackWhatWasAddedToEachUnit()
    {
        BuffData buff = BuffWith(properties: "47,5").Clone();
        buff.RecordRoleProperty(7, Property.MaxHp, 100);
        buff.RecordRoleProperty(7, Property.MaxHp, 50);
        buff.RecordRoleProperty(8, Property.MaxHp, 1);

        Assert.True(buff.ReadRoleProperty(7, Property.MaxHp, out fix amount));
        Assert.Equal((fix)150, amount);

        buff.DeleteRecordProperty(7);
        Assert.False(buff.ReadRoleProperty(7, Property.MaxHp, out amount));
        Assert.Equal(fix.Zero, amount);

        // The record of 7 is used again and must come back empty.
        buff.RecordRoleProperty(9, Property.Damage, 2);
        buff.ReadRoleProperty(9, Property.MaxHp, out amount);
        Assert.Equal(fix.Zero, amount);
    }

    [Fact]
    public void BuffsWithoutAttributeChangesRecordNothing()
    {
        BuffData buff = BuffWith(properties: "").Clone();
        buff.RecordRoleProperty(7, Property.MaxHp, 100);

        Assert.False(buff.ReadRoleProperty(7, Property.MaxHp, out _));
    }

    private static BuffData BuffWith(string properties)
    {
        string[] cells = Enumerable.Repeat("", BuffData.Columns).ToArray();
        cells[33] = properties;
        return new BuffData(new(cells));
    }
}
