namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>One of the stones that the tooltip of a slot lets the player choose from.</summary>
public sealed class CraftBoosterDataView : AbstractDataView
{
    ItemCraftBooster _booster;
    CacheDataController _cacheDataController;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(CacheDataController cache, UIMessenger uiMessenger)
    {
        _cacheDataController = cache;
        _uiMessenger = uiMessenger;
    }

    protected override void SetOutput(object obj) => _booster = obj as ItemCraftBooster ?? _booster;

    public void Select()
    {
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BOOSTER_CACHE_NAME, _booster);
        _uiMessenger.Raise(UPDATE_CRAFT_SPEEDUP_TOOLTIP);
    }
}
