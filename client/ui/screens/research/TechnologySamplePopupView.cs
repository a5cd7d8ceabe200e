namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;

/// <summary>Shows an item that the player gets when he learns the selected technology.</summary>
public abstract class TechnologySamplePopupView(
    ItemType type,
    string cacheName,
    Func<TechnologyDetails, string> templateId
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
        if (technology?.Configs[0].TechnologyDetails is { } details && templateId(details) is { Length: > 0 } id)
            _cacheDataController.AddCacheData(cacheName, _itemFactory.GetItem(type.Of(id), null));
        base.PrepareShow();
    }
}
