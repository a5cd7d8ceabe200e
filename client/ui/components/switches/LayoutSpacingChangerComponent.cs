/*
 * Swaps the spacing of a line group between a changed value and the one read in Created, and
 * rebuilds the layout each time.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Changes the spacing of a row or column, and restores it.</summary>
[Unused]
public sealed class LayoutSpacingChangerComponent : Component
{
    LineGroup _layoutGroup;
    float _changedSpacing;
    Vector2 _originalSpacings;

    protected override void Created() => _originalSpacings = _layoutGroup.Spacing;

    /// <summary>
    /// One number fills both axes: 8 becomes (8, 8).
    /// </summary>
    public void ChangeSpacings() => Set(new(_changedSpacing));

    public void RestoreSpacings() => Set(_originalSpacings);

    void Set(Vector2 spacing)
    {
        _layoutGroup.Spacing = spacing;
        UiLayout.RebuildNow(_layoutGroup.Object.Rect);
    }
}
