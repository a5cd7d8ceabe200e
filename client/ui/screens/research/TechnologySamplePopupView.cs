namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;

/// <summary>Shows an item that the player gets when he learns the selected technology.</summary>
public abstract class TechnologySamplePopupView(
    ItemType itemType,
    string cacheName,
    Func<TechnologyDetails, string> getItemId
) : ScrolledPopupView
{
    CacheDataController _cacheDataController;
    ItemFactory _itemFactory;

    [Inject]
    void Construct(CacheDataController cacheDataController, ItemFactory itemFactory)
    {
        _cacheDataController = cacheDataController;
        _itemFactory = itemFactory;
    }

    public override void PrepareShow()
    {
        var technology = _cacheDataController.GetData<TechnologyItem>(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME);
        var firstLevel = technology?.Configs[0].TechnologyDetails;
        // The research screen only opens this popup for a technology with such an item.
        string itemId = firstLevel == null ? null : getItemId(firstLevel);
        if (!string.IsNullOrEmpty(itemId))
            _cacheDataController.AddCacheData(cacheName, _itemFactory.GetItem(itemType.Of(itemId)));

        base.PrepareShow();
    }
}
