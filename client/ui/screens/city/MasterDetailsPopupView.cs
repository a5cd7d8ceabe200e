/*
 * Prepares the popup's data before it is shown: takes the selected building from the cache, looks
 * up the configuration for the next level of its master, and stores an entity made from it in the
 * cache. If the building, its master or the configuration is missing, nothing is stored.
 */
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
        var master = house?.MasterData;
        if (master == null)
            return;

        // At the maximum, the current level is looked up again: if 10 is the highest, masters at
        // level 9 and 10 both get the configuration of 10.
        int nextLevel = master.IsMaxLevel ? master.MasterLevel : master.MasterLevel + 1;
        var nextConfig = _dynamicConfig.GetBuildingMaster(house.Type, nextLevel);
        if (nextConfig == null)
            return;

        var next = _fakeMasterFactory.Create(nextConfig, master.IsMaxLevel);
        if (!master.IsMaxLevel)
        {
            // Only the difference is passed on: 1.5 now and 1.75 at the next level give 0.25.
            float efficiencyGain = nextConfig.CraftEffective - master.CraftEffective;
            // The popup's template refers to these values by their position.
            next.EffectiveData = [house.MasterEfficiencyWithBuilding, efficiencyGain];
        }
        _cacheController.AddCacheData(UIConst.NEXT_LEVEL_MASTER_CACHE_NAME, next);
    }
}
