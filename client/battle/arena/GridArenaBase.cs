namespace Korvo.Battle.WorldSpace;

using Korvo.Engine;
using Korvo.Protocol;

/// <summary>The displayed cells and props of a map.</summary>
public abstract class GridArenaBase : Component
{
    /// <summary>The parent of the cells. It stands in the centre of the first cell.</summary>
    [Authored, Optional]
    protected Transform _cellsParent;

    /// <summary>The template of a cell.</summary>
    [Authored, Optional]
    public ContentReference Pref;

    /// <summary>The number of props that have not loaded yet.</summary>
    int _propsLoading;

    /// <summary>The cells, row by row.</summary>
    public abstract List<CellControllerBase> CurrentGrid { get; }

    /// <summary>The cell at this position; null outside the map.</summary>
    public CellControllerBase GetCell(GridPosition cellId) => CurrentGrid.Find(cell => cell.Cell == cellId);

    protected void SetProps(string propsStr, bool mapIsReflected)
    {
        var props = PropsData.Parse(propsStr);
        _propsLoading = props.Count;
        foreach (var prop in props)
        {
            var cell = GetCell(new(prop.PropX, prop.PropY));
            cell?.UpdateProp(prop.PropName, OnPropLoaded, prop.PropRotate, mapIsReflected);
        }
    }

    void OnPropLoaded()
    {
        if (--_propsLoading == 0)
            AllPropsLoaded();
    }

    /// <summary>Called when all props have loaded; never if one of them has no cell or cannot be loaded.</summary>
    protected virtual void AllPropsLoaded() { }
}
