namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>One of the time stones that the player can choose from to speed up a craft.</summary>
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
