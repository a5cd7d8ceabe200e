namespace Korvo.LocalServer;

/// <summary>
/// How often each member of a clan has wounded the boss who is there now. Only clans with people in them have one.
/// </summary>
public sealed class ClanHunt : SharedRecord
{
    public Dictionary<int, int> Wounds = [];

    public int Total => Wounds.Values.Sum();
}

/// <summary>A player's fights against clan bosses, and the chests that wait for him, in whichever clan.</summary>
public sealed class Hunter
{
    /// <summary>The number of the visit in which he has had his try.</summary>
    public int Fought = -1;

    /// <summary>How often he has wounded a boss in his last battle. Only kept for neighbours.</summary>
    public int? LastWounds;

    /// <summary>The number of the last visit in which he has fought or made anything at all.</summary>
    public int Played = -1;

    /// <summary>The id of his last battle.</summary>
    public string? Battle;

    /// <summary>The level of the chest that waits for him; 0 for none.</summary>
    public int Chest;

    /// <summary>The levels of chests from later bosses, which he gets one by one when he has opened the first.</summary>
    public List<int> LaterChests = [];

    /// <summary>All that he has done for his present clan.</summary>
    public int Wounds;

    public void Earn(int chest)
    {
        if (Chest == 0)
            Chest = chest;
        else
            LaterChests.Add(chest);
    }

    /// <returns>The level of the chest that has waited; the next one takes its place.</returns>
    public int TakeOut()
    {
        int chest = Chest;
        Chest = LaterChests.FirstOrDefault();
        LaterChests = [.. LaterChests.Skip(1)];
        return chest;
    }
}
