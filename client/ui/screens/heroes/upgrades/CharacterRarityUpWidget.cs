namespace Korvo.UI;

/// <summary>The panel with which the player raises a hero's rarity.</summary>
public sealed class CharacterRarityUpWidget : BaseCharacterUpWidget;
