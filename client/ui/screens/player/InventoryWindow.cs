namespace Korvo.UI;

using Korvo.Engine;

/// <summary>All that the player owns, and who wears it. It opens with the first thing and the first hero chosen.</summary>
public sealed class InventoryWindow : BaseWindow
{
    [Authored("items")] PrefabsDataView _itemsDataView;
    [Authored("heroes")] PrefabsDataView _heroesDataView;

    protected override void Started()
    {
        base.Started();
        ChooseFirst(_itemsDataView);
        ChooseFirst(_heroesDataView);
    }

    static void ChooseFirst(PrefabsDataView list)
    {
        if (list.IsAllLoaded) Choose();
        else list.OnCompleteUpdate += Choose;

        void Choose()
        {
            list.OnCompleteUpdate -= Choose;
            list.CurrentObjects.FirstOrDefault()?.Handle.Result.OrNull()?.Get<CacheItemDataView>()?.PushToCache();
        }
    }
}
