/*
 * Looks up a craft building by its id and, within it, a group by the id in the group's Config.
 * Both go into the data cache under the names from UIConst, and the group becomes the building's
 * current selection. If either is not found, the cache and the selection stay as they were.
 */
namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.UI;

/// <summary>Selects the building and the group that the craft screen shows when it opens.</summary>
public sealed class SetCraftPageUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> BuildingId;

    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> CategoryId;
    CacheDataController _cacheDataController;
    CraftStorage _craftStorage;

    [Inject]
    void Construct(CacheDataController cacheDataController, CraftStorage craftStorage)
    {
        _cacheDataController = cacheDataController;
        _craftStorage = craftStorage;
    }

    protected override void Definition()
    {
        base.Definition();
        BuildingId = ValueInput(nameof(BuildingId), "");
        CategoryId = ValueInput(nameof(CategoryId), "");
    }

    protected override void InnerAction()
    {
        string buildingId = _flow.GetValue(BuildingId);
        string categoryId = _flow.GetValue(CategoryId);
        var building = _craftStorage.GetCraftBuildingData(buildingId);
        // The ?. after building skips the whole chain, so a null group covers an unknown building
        // as well as an unknown group, and building cannot be null past the check.
        var group = building?.CraftData.AllCraftGroups.Find(group => group.Config?.ID == categoryId);
        if (group == null)
            return;

        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME, building);
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_GROUP_CACHE_NAME, group);
        building.CraftData.CurrentSelectedGroup.Value = group.Config.ID;
    }
}
