namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Measures an element that consists of several parts, for a list whose rows differ in height. The size of the element
/// is the sum of its parts and the paddings.
/// </summary>
public sealed class CustomLayoutElement : Component
{
    /// <summary>A stretched rectangle, which is kept inside the paddings.</summary>
    [Authored("content"), Optional]
    RectTransform _contentTransform;

    [Authored("pieces")]
    List<RectTransform> _targetTransforms = [];

    [Authored("texts")]
    List<Label> _targetRichTexts = [];
    List<Label> _targetPlainTexts = [];
    Margins _paddings;

    public void Rebuild()
    {
        UiLayout.RebuildNow(Object.Rect);
        UpdateContentPaddings();
        UpdateTextTransforms();
    }

    public void UpdateContentPaddings()
    {
        if (_contentTransform)
            _contentTransform.SizeDelta = -_paddings.Size;
    }

    public void UpdateTextTransforms()
    {
        foreach (var label in _targetRichTexts)
            Fit(label);
        foreach (var label in _targetPlainTexts)
            Fit(label);

        static void Fit(Label label) => label.Object.Rect.SetSize(new(label.Object.Rect.Width, GetSize(label).Y));
    }

    [Unused]
    public float GetPrefferedWidth() => GetPrefferedSizes().X;

    [Unused]
    public float GetPrefferedHeight() => GetPrefferedSizes().Y;

    /// <summary>
    /// The sum of all parts. Only the height has a meaning, because the parts are below each other. Lists ignore the
    /// width.
    /// </summary>
    public Vector2 GetPrefferedSizes()
    {
        var size = _paddings.Size;
        foreach (var piece in _targetTransforms)
            size += piece.Size;
        foreach (var label in _targetPlainTexts)
            size += GetSize(label);
        foreach (var label in _targetRichTexts)
            size += GetSize(label);
        return size;
    }

    static Vector2 GetSize(Label label) =>
        label.Wrap ? label.PreferredSize with { Y = label.GetHeight(label.Object.Rect.Width) } : label.PreferredSize;
}
