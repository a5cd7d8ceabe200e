namespace Korvo.Const.Battle;

/// <summary>What a card of a battle's deck holds.</summary>
public enum DeckSlotType
{
    None = 0,
    Unit = 1,
    Spell = 2,
    OnCooldown = 3,
}
