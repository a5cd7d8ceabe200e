namespace Korvo.Const.Battle;

/// <summary>The type of a card in the battle deck.</summary>
public enum DeckSlotType
{
    None = 0,
    Unit = 1,
    Spell = 2,
    OnCooldown = 3,
}
