namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Shows the master of a building, and what changes at his next level.</summary>
public sealed class MasterDetailsPopupView : BaseWindow
{
    CacheDataController _cacheController;
    DynamicConfig _dynamicConfig;
    NextLevelMasterEntity.Factory _fakeMasterFactory;

    [Inject]
    void Construct(
        CacheDataController cacheController,
        DynamicConfig dynamicConfig,
        NextLevelMasterEntity.Factory fakeMasterFactory
    )
    {
        _cacheController = cacheController;
        _dynamicConfig = dynamicConfig;
        _fakeMasterFactory = fakeMasterFactory;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        var house = _cacheController.GetData<TownHallBuilding>(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME)?.House;
        if (house?.MasterData is not { } master)
            return;
        int level = master.IsMaxLevel ? master.MasterLevel : master.MasterLevel + 1;
        if (_dynamicConfig.GetBuildingMaster(house.Type, level) is not { } config)
            return;
        var next = _fakeMasterFactory.Create(config, master.IsMaxLevel);
        if (!master.IsMaxLevel)
            next.EffectiveData = [house.MasterEfficiencyWithBuilding, config.CraftEffective - master.CraftEffective];
        _cacheController.AddCacheData(UIConst.NEXT_LEVEL_MASTER_CACHE_NAME, next);
    }
}
