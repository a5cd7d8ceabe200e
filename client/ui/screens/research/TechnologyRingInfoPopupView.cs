namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;

/// <summary>The ring that comes with the chosen technology.</summary>
public sealed class TechnologyRingInfoPopupView : BasePopupView
{
    CacheDataController _cacheDataController;
    ItemFactory _itemFactory;

    [Inject]
    void Construct(CacheDataController cacheDataController, ItemFactory itemFactory) =>
        (_cacheDataController, _itemFactory) = (cacheDataController, itemFactory);

    public override void PrepareShow()
    {
        var technology = _cacheDataController.GetData<TechnologyItem>(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME);
        if (technology?.Configs[0].TechnologyDetails?.RingTemplateId is { Length: > 0 } ring)
            _cacheDataController.AddCacheData(UIConst.TECHNOLOGY_RING_CACHE_NAME,
                _itemFactory.GetItem(new ShortItemDto { Type = ItemType.ITEM, Id = ring, Value = 1 }, null));
        base.PrepareShow();
    }
}
