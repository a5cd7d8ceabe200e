namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// The uids of the gear that the player has not looked at. What he finds in his storage at the start is new to him
    /// too.
    /// </summary>
    public List<string> UnseenGear =>
        Get(start => start.Player.Inventory.Where(item => item.OccupiesSlot).Select(item => item.Id).ToList());

    /// <summary>The places for gear that have opened and that the player has not touched yet: "hero_1;RING".</summary>
    public List<string> NewPlaces => Get<List<string>>();
}
