namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Shows the gear of all heroes. When it opens, the first hero is selected.</summary>
public sealed class InventoryWindow : BaseWindow
{
    [Authored("heroes")]
    PrefabsDataView _heroesDataView;
    CacheDataController _cache;
    object _selectedUnit;

    [Inject]
    void Construct(CacheDataController cache) => _cache = cache;

    // Selects a hero each time the window opens, because other screens may have selected a worker or a locked hero.
    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        if (IsReturn && _selectedUnit != null)
            _cache.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, _selectedUnit);
        else if (_heroesDataView.IsAllLoaded)
            SelectFirstHero();
        else
            _heroesDataView.OnCompleteUpdate += SelectFirstHero; // The handler removes itself.
    }

    protected override void PrepareHide()
    {
        _selectedUnit = _cache.GetData(UIConst.SELECTED_UNIT_CACHE_NAME);
        base.PrepareHide();
    }

    void SelectFirstHero()
    {
        _heroesDataView.OnCompleteUpdate -= SelectFirstHero;
        var firstHero = _heroesDataView.CurrentObjects.FirstOrDefault()?.Handle?.Result;
        var cacheView = firstHero?.GetComponentInChildren<CacheItemDataView>();
        if (cacheView == null)
            return;

        cacheView.IsInit.Subscribe(isReady =>
        {
            if (isReady)
                cacheView.PushToCache();
        });
    }
}
