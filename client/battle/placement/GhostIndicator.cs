namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>The health bar on a hero's card.</summary>
public sealed class GhostIndicator : Component
{
    [Authored("bar")]
    Image _healthBar;

    public RectTransform Rect => Object.Rect;

    /// <param name="newHP">From 0 to 1.</param>
    public void UpdateHP(float newHP) => _healthBar.FillAmount = newHP;
}
