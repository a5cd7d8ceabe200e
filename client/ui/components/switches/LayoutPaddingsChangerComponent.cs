/*
 * Swaps the paddings of a line group between a changed set and the set read in Created, and
 * rebuilds the layout after each swap.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Changes the paddings of a row or column, and restores them.</summary>
[Unused]
public sealed class LayoutPaddingsChangerComponent : Component
{
    LineGroup _layoutGroup;
    Margins _changedPaddings;
    Margins _originalPaddings;

    /// <summary>
    /// Read before any change, since RestorePaddings goes back to this value.
    /// </summary>
    protected override void Created() => _originalPaddings = _layoutGroup.Padding;

    public void ChangePaddings() => Set(_changedPaddings);

    public void RestorePaddings() => Set(_originalPaddings);

    void Set(Margins paddings)
    {
        _layoutGroup.Padding = paddings;
        UiLayout.RebuildNow(_layoutGroup.Object.Rect);
    }
}
