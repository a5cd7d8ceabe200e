namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"ElementsVisibility": which elements the player has come far enough to see.</summary>
public sealed class ElementsVisibilitySource(ElementsVisibility elementsVisibility)
    : DataSource<ElementsVisibility>(elementsVisibility);
