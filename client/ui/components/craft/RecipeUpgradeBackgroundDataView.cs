namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Splits a background into a finished and a remaining part. Neither part gets smaller than half of the offset.
/// </summary>
public sealed class RecipeUpgradeBackgroundDataView : AbstractDataView
{
    [Authored("left")]
    Image _leftPart;

    [Authored("right")]
    Image _rightPart;

    [Unused]
    float _offset;

    protected override void SetOutput(object obj)
    {
        if (obj is not float done)
            return;
        float minFill = _offset / 2;
        _leftPart.FillAmount = minFill + done * (1 - _offset);
        _rightPart.FillAmount = 1 - _leftPart.FillAmount;
    }
}
