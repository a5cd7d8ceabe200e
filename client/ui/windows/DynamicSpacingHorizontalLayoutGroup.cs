namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A row that reduces the spacing of its children until all of them fit. They may even overlap.</summary>
public sealed class DynamicSpacingHorizontalLayoutGroup : Row
{
    [Authored]
    float _elementWidth;

    [Authored]
    RectTransform _parentObject;

    [Authored]
    int _defaultSpacing;
    int _elementsFitTransformCount;

    public override void SetLayoutHorizontal()
    {
        base.SetLayoutHorizontal();
        if (_parentObject)
            CalculateSpacing();
    }

    public void CalculateSpacing()
    {
        int count = _parentObject.ChildCount;
        _elementsFitTransformCount = (int)MathF.Floor(_parentObject.Width / (_elementWidth + _defaultSpacing));
        bool fits = _elementsFitTransformCount >= count || count < 2;
        float space = fits ? _defaultSpacing : (_parentObject.Width - _elementWidth * count) / (count - 1);
        Spacing = Spacing with { X = space };
    }
}
