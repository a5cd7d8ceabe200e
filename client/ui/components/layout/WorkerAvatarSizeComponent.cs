namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Scales the parts of a worker's portrait along with the cells of the grid.</summary>
[Unused]
public sealed class WorkerAvatarSizeComponent : Component
{
    [Authored("timer")]
    Label _timerText;

    [Authored("level")]
    RectTransform _levelTransform;

    [Authored("clock")]
    LayoutElement _clockLayoutElement;

    public void SetSize(GridScalerComponent.SizeDeta sizeData)
    {
        _timerText.FontSize = sizeData.TimerTextSize;
        _levelTransform.LocalScale = new(sizeData.LevelScale);
        _clockLayoutElement.PreferredHeight = sizeData.TimerIconSize;
        _clockLayoutElement.PreferredWidth = _clockLayoutElement.PreferredHeight;
    }
}
