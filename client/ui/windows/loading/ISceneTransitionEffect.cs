namespace Korvo.UI;

/// <summary>Covers the screen while something behind it changes.</summary>
public interface ISceneTransitionEffect
{
    void Show(float duration, Action complete);
    void Hide(float duration, Action complete);
}
