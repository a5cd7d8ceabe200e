namespace Korvo.Remote.RemoteData;

/// <summary>Casts a spell from the player's deck on a cell.</summary>
public sealed class SpellCastModel : IdFirstRequest
{
    public string SpellId;
    public int SlotIndex;
    public GridPosition Position;
    public string Uid;
}
