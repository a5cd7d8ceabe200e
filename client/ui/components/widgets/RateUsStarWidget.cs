/*
 * Reports StarRate through OnRateSelected when clicked; the click itself does not change the
 * image, which only ApplyStarRating does.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>One of the stars with which the player rates the game.</summary>
public sealed class RateUsStarWidget : Component, IPointerClick
{
    [Authored]
    Image _starImage;

    [Authored]
    Sprite _selectedStarSprite;

    [Authored]
    Sprite _defaultStarSprite;

    [Authored]
    public int StarRate;
    public Action<int> OnRateSelected;
    /// <summary>
    /// While false, clicks are ignored, but ApplyStarRating still works.
    /// </summary>
    public bool IsInteractable = true;

    public void ApplyStarRating(bool isActive) =>
        _starImage.Sprite = isActive ? _selectedStarSprite : _defaultStarSprite;

    public void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            OnRateSelected?.Invoke(StarRate);
    }
}
