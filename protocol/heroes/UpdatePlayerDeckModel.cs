namespace Korvo.Remote;

/// <summary>Puts a spell into a slot of the deck.</summary>
public sealed class UpdatePlayerDeckModel : RemoteRequest
{
    public int DeckId;
    public int SlotIndex;
    public string SpellId;
}

/// <summary>Swaps the spells in two slots of the deck.</summary>
public sealed class SwapSpellModel : RemoteRequest
{
    public int SlotIndexFrom;
    public int SlotIndexTo;
}
