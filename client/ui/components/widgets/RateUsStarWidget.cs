namespace Korvo.UI;

using Korvo.Engine;

/// <summary>One of the stars with which the player rates the game.</summary>
public sealed class RateUsStarWidget : Component, IPointerClick
{
    Image _starImage;
    Sprite _selectedStarSprite;
    Sprite _defaultStarSprite;

    public int StarRate;
    public Action<int> OnRateSelected;
    public bool IsInteractable = true;

    public void ApplyStarRating(bool isActive) =>
        _starImage.Sprite = isActive ? _selectedStarSprite : _defaultStarSprite;

    public void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            OnRateSelected?.Invoke(StarRate);
    }
}
