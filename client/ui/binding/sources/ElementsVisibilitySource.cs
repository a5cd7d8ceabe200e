namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "ElementsVisibility": which parts of the interface the player has unlocked.</summary>
public sealed class ElementsVisibilitySource(ElementsVisibility elementsVisibility)
    : DataSource<ElementsVisibility>(elementsVisibility);
