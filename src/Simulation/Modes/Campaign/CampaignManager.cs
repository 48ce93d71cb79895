namespace CSCommon.Campaign.Data;

public class CampaignManager
{
    private readonly DesignTable<CampaignData> _campaigns = new("PworldBattleDef", CampaignData.Columns, cells => new(cells));

    private readonly DesignTable<CampaignWaveData> _waves =
        new("PworldBattleLevelDef", CampaignWaveData.Columns, cells => new(cells));

    public CampaignData? GetCampaignConfig(int id) => _campaigns.Find(id, "找不到战役副本配置， id：");

    public CampaignWaveData? GetCampaignWaveConfig(int id) => _waves.Find(id, "找不到战役副本波次配置， id：");
}
