namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Selects the tab that the data specifies: by its index, or by the object that it shows.</summary>
[Binds(typeof(TabLayout), "_selectedIndex")]
public sealed class ChosenTabDataView : AbstractDataView
{
    object _chosen;

    protected override void Created()
    {
        GetComponent<IPrefabSpawner>()?.OnCompleteUpdate += Select;
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        _chosen = obj;
        Select();
    }

    void Select()
    {
        var tabs = GetComponent<TabLayout>();
        tabs.SetSelectedElementIndex(_chosen is int or long ? Convert.ToInt32(_chosen) : tabs.IndexOf(_chosen));
    }
}
