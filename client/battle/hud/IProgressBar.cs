namespace Korvo.Battle.UI;

/// <summary>A bar that shows a fraction from 0 to 1.</summary>
public interface IProgressBar
{
    [Unused]
    void ShowProgress(float progress, float animDuration = 0, float animDelay = 0, bool isShowFillChanger = false);
}
