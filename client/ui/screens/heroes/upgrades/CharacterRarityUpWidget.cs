namespace Korvo.UI;

/// <summary>The panel on which a hero's rarity is raised.</summary>
public sealed class CharacterRarityUpWidget : BaseCharacterUpWidget;
