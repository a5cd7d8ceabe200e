namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The uids of gear that the player has not looked at yet, including the gear he starts with.</summary>
    public List<string> UnseenGear =>
        Get(start => start.Player.Inventory.Where(item => item.OccupiesSlot).Select(item => item.Id).ToList());

    /// <summary>Hero slots that have opened and that the player has not looked at yet, such as "hero_1;RING".</summary>
    public List<string> NewPlaces => Get<List<string>>();
}
