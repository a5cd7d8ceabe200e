namespace Korvo.UI.Window;

using Korvo.Engine;

/// <summary>Who wears what. It opens with the first hero of its list chosen.</summary>
public sealed class InventoryWindow : BaseWindow
{
    [Authored("heroes")]
    PrefabsDataView _heroesDataView;

    // Each time, because the screens in between choose others, who may be workers or not have joined.
    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        if (_heroesDataView.IsAllLoaded)
            SelectFirstHero();
        else
            _heroesDataView.OnCompleteUpdate += SelectFirstHero;
    }

    void SelectFirstHero()
    {
        _heroesDataView.OnCompleteUpdate -= SelectFirstHero;
        if (
            _heroesDataView.CurrentObjects is not [{ Handle.Result: { } first }, ..]
            || first.GetDownFirst<CacheItemDataView>() is not { } pick
        )
            return;
        pick.IsInit.Subscribe(isReady =>
        {
            if (isReady)
                pick.PushToCache();
        });
    }
}
