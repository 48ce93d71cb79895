namespace CSCommon.Reward.Data;

/// <summary>The bounty dungeons, and the golden beans of the battle.</summary>
public class RewardManager
{
    private readonly DesignTable<RewardData> _rows = new("RewardDungeon", RewardData.Columns, cells => new(cells));
    private readonly List<GoldenBeanData> _queryResult = [];
    private uint _serialNumber;

    public ObjectPool<GoldenBeanData> GoldenBeans { get; } = new();

    public RewardData? GetDungeonConfig(int id) => _rows.Find(id, "找不到 赏金副本 配置， id：");

    public GoldenBeanData AddGoldenBean(fix3 position)
    {
        GoldenBeanData bean = GoldenBeans.Add();
        bean.Id = ++_serialNumber;
        bean.Owner = null;
        bean.Position = position;
        bean.IsWatingBorn = true;
        return bean;
    }

    public void RemoveGoldenBean(GoldenBeanData bean) => GoldenBeans.Remove(bean);

    /// <summary>Those in the air count too. The next question refills the list.</summary>
    public List<GoldenBeanData>? QueryGoldenBean(RectFix area)
    {
        if (GoldenBeans.Count == 0)
            return null;
        _queryResult.Clear();
        foreach (GoldenBeanData bean in GoldenBeans)
        {
            if (area.Contains(new(bean.Position.x, bean.Position.z)))
                _queryResult.Add(bean);
        }
        return _queryResult;
    }

    public void Clear()
    {
        GoldenBeans.Reset();
        _queryResult.Clear();
        _serialNumber = 0;
    }
}
