namespace Korvo.UI;

using Korvo.Engine;

/// <summary>All that the player owns, and who wears it. It opens with the first hero chosen.</summary>
public sealed class InventoryWindow : BaseWindow
{
    [Authored("heroes")] PrefabsDataView _heroesDataView;

    protected override void Started()
    {
        base.Started();
        if (_heroesDataView.IsAllLoaded) ChooseFirst();
        else _heroesDataView.OnCompleteUpdate += ChooseFirst;
    }

    void ChooseFirst()
    {
        _heroesDataView.OnCompleteUpdate -= ChooseFirst;
        _heroesDataView.CurrentObjects.FirstOrDefault()?.Handle.Result.OrNull()?.Get<CacheItemDataView>()?.PushToCache();
    }
}
