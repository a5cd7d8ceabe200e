namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Makes the cells of a grid of workers smaller when there are more of them.</summary>
[Unused]
public sealed class GridScalerComponent : Component
{
    public sealed class SizeDeta
    {
        /// <summary>The largest number of elements for which these sizes are used.</summary>
        public int ElementsCount;
        public Vector2 CellSize;
        public Vector2 Spacing;
        public float LevelScale;
        public float TimerTextSize;
        public float TimerIconSize;
    }

    [Authored("list")]
    PoolPrefabsDataView _templatesDataView;

    [Authored("grid")]
    Grid _gridLayout;

    [Authored("sizes")]
    List<SizeDeta> _sizeDetas = [];

    protected override void Created() =>
        _templatesDataView.OnCompleteUpdate += () => UpdateSize(_templatesDataView.ElementsCount);

    public void UpdateSize(int elementsCount)
    {
        var size = _sizeDetas.Find(entry => entry.ElementsCount >= elementsCount) ?? _sizeDetas.LastOrDefault();
        if (size == null)
            return;
        _gridLayout.CellSize = size.CellSize;
        _gridLayout.Spacing = size.Spacing;
        foreach (var child in _gridLayout.Transform.Children)
            child.GetComponent<WorkerAvatarSizeComponent>()?.SetSize(size);
    }
}
