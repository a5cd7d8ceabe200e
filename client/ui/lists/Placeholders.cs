namespace Korvo.UI;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// The placeholders with which a list fills the rest of its visible area. They are created once, and then only shown
/// and hidden. Older names call them dummies, but they have nothing to do with the dummies of units.
/// </summary>
sealed class Placeholders
{
    readonly List<ResourceTask<SceneObject>> _currentDummies = [];
    Vector2 _elementSize = new(100);
    bool _elementSizeReceived;
    int _shown;

    public bool IsElementMeasured => _elementSizeReceived;

    public void SetElementSize(Vector2 elementSize)
    {
        _elementSize = elementSize;
        _elementSizeReceived = true;
    }

    /// <param name="collection">Must have a template for placeholders.</param>
    public void Show(int count, PrefabsCollection collection, Transform container, bool takeElementSize)
    {
        _shown = count;
        while (_currentDummies.Count < count)
            _currentDummies.Add(collection.GetDummy(container, OnDummyLoadComplete));
        for (int i = 0; i < _currentDummies.Count; i++)
            _currentDummies[i].Handle.Result.OrNull()?.SetActive(i < count);

        void OnDummyLoadComplete(ResourceTask<SceneObject> task)
        {
            if (task.Handle.Result is not { IsAlive: true } dummy)
                return;
            if (takeElementSize)
                dummy.Rect.SetSize(_elementSize);
            dummy.SetActive(_currentDummies.IndexOf(task) < _shown);
        }
    }

    public void Release()
    {
        foreach (var place in _currentDummies)
            place.Release();
        _currentDummies.Clear();
    }

    /// <summary>How many placeholders a grid needs to fill the visible area.</summary>
    public static int CountMissing(Grid grid, Vector2 view, int count, bool areRowsStrict)
    {
        int rows = GetFittingCount(axis: 1, areRowsStrict);
        int columns = GetFittingCount(axis: 0, isStrict: true); // A row only has whole cells.
        if (columns < 1)
            return 0;

        rows = Math.Max(rows, (count + columns - 1) / columns);
        return rows < 1 ? 0 : rows * columns - count;

        int GetFittingCount(int axis, bool isStrict)
        {
            var constraintOfAxis = axis == 0 ? GridConstraint.FixedColumnCount : GridConstraint.FixedRowCount;
            if (grid.Constraint == constraintOfAxis)
                return grid.ConstraintCount;
            float padding = axis == 0 ? grid.Padding.Left + grid.Padding.Right : grid.Padding.Top + grid.Padding.Bottom;
            return CountFitting(view[axis], grid.CellSize[axis], grid.Spacing[axis], padding, isStrict);
        }
    }

    /// <summary>
    /// How many placeholders a row or column needs to fill the visible area. Depends on <see cref="SetElementSize"/>.
    /// </summary>
    public int CountMissing(LineGroup line, Vector2 view, int count)
    {
        int axis = line is Row ? 0 : 1;
        float padding = axis == 0 ? line.Padding.Left + line.Padding.Right : line.Padding.Top + line.Padding.Bottom;
        int fitting = CountFitting(view[axis], _elementSize[axis], line.Spacing[axis], padding, isStrict: true);
        return Math.Max(0, fitting - count);
    }

    /// <summary>
    /// How many elements fit into an area. Includes a partly visible element at the end, unless
    /// <paramref name="isStrict"/> is true or not even one element fits.
    /// </summary>
    public static int CountFitting(float extent, float cell, float gap, float padding, bool isStrict)
    {
        float step = cell + gap;
        if (step <= 0)
            return 0;

        float fitting = (gap + extent - padding) / step;
        float whole = MathF.Floor(fitting);
        float rest = step * (fitting - whole);
        bool isNextVisible = rest > gap; // The rest begins with a gap.
        bool includesNext = !isStrict && fitting >= 1 && isNextVisible;
        return (int)whole + (includesNext ? 1 : 0);
    }
}
