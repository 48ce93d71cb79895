using System.Globalization;

namespace ClientOnly.TowerDefence;

// By day the gold ore tells how many coins the player's buildings will yield.
public sealed partial class TowerDefenceMediator
{
    private const string GoldOreName = "GoldOre";

    /// <summary>As long as the difference is shown before it is added.</summary>
    private const float DifferenceTime = 1.17f;

    private MonsterData? _goleOreMonsterData;
    private Label? _goldOreTxt;
    private Animator? _goldAnimator;
    private int _lastCoinNum;

    private void OnCreateMonsterBuilding(MonsterData building)
    {
        if (building.TowerDefenceSubType == TowerDefenceItemDef.BirthPlaceEnum.GoldOre)
        {
            _goleOreMonsterData = building;
            CreateGoldOreImage();
        }
        UpdateGoldOreShow();
    }

    private void CreateGoldOreImage()
    {
        if (_stageProxy.IsNight || TemplateOf(GoldOrePath) is not { } template || ViewOf(_goleOreMonsterData) is not { } view)
            return;
        SceneObject badge = view.Transform.Find(GoldOreName)?.SceneObject ?? template.Instantiate(view.Transform);
        badge.Name = GoldOreName;
        badge.SetActive(true);
        _goldOreTxt = TransformUtils.GetComponent<Label>(badge.Transform, "2/numTxt");
        _goldAnimator = badge.GetComponent<Animator>();
        ShowTotal(_lastCoinNum);
        UpdateGoldOreShow();
    }

    private void UpdateGoldOreShow()
    {
        if (!_goldOreTxt.Alive())
            return;
        int coins = _towerDefenceRoomProxy.PreviewFightReward(0, TowerDefenceCostId.BuildCoinId);
        if (coins == _lastCoinNum)
            return;
        if (_goldAnimator.Alive())
        {
            int difference = coins - _lastCoinNum;
            if (TransformUtils.GetComponent<Label>(_goldAnimator.Transform, "GameObject/numTxt") is { } text)
                text.Text = difference.ToString("+0;-0", CultureInfo.InvariantCulture);
            _goldAnimator.Play("goldore1");
            DelayCall(DifferenceTime, _ => ShowTotal(coins));
        }
        else
        {
            ShowTotal(coins);
        }
        _lastCoinNum = coins;
        if (!_stageProxy.IsNight)
            RetrieveMediator<PerformanceMediator>()?.OnAddTowerDefenceCoin(coins);
    }

    private void ShowTotal(int coins)
    {
        if (_goldOreTxt.Alive())
            _goldOreTxt.Text = "+" + coins.ToString(CultureInfo.InvariantCulture);
    }
}
