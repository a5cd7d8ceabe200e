namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Technology;

/// <summary>The rune that comes with the chosen technology.</summary>
public sealed class TechnologyRunePopupView : ScrolledPopupView
{
    CacheDataController _cacheDataController;
    ItemFactory _itemFactory;

    [Inject]
    void Construct(CacheDataController cacheDataController, ItemFactory itemFactory) =>
        (_cacheDataController, _itemFactory) = (cacheDataController, itemFactory);

    public override void PrepareShow()
    {
        var technology = _cacheDataController.GetData<TechnologyItem>(UIConst.SELECTED_TECHNOLOGY_CACHE_NAME);
        if (technology?.Configs[0].TechnologyDetails?.RuneTemplateId is { Length: > 0 } rune)
            _cacheDataController.AddCacheData(UIConst.RUNE_SCREEN_SELECTED_RUNE_CACHE_NAME,
                _itemFactory.GetItem(new ShortItemDto { Type = ItemType.RUNE, Id = rune, Value = 1 }, null));
        base.PrepareShow();
    }
}
