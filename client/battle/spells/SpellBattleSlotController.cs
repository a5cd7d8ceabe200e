namespace Korvo.Battle.BattleSlot;

using System.Numerics;
using Korvo.Battle.Model;

/// <summary>Tells where on the arena the card of a spell is held, and where it is let go.</summary>
public sealed class SpellBattleSlotController
{
    public event Action<SpellDeckSlotModel, Vector3> OnSpellDragging, OnSpellDrop;

    public void Drag(SpellDeckSlotModel card, Vector3 position) => OnSpellDragging?.Invoke(card, position);
    public void Drop(SpellDeckSlotModel card, Vector3 position) => OnSpellDrop?.Invoke(card, position);
}
