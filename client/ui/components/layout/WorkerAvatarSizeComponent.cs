namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The parts of a worker's portrait that shrink with the cells of its grid.</summary>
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
