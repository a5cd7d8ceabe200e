namespace Korvo.Protocol;

/// <summary>Whether a player has come far enough for something that the game opens step by step.</summary>
public static class Requirements
{
    /// <summary>A requirement of a kind that has no rule is met, and so is a mission that does not exist.</summary>
    public static bool Meets(this IPlayerProgress player, ShortItemDto requirement) =>
        requirement.Type switch
        {
            ItemType.BUILD => player.HouseLevel(requirement.Id) >= requirement.Value,
            ItemType.COIN => player.Has(requirement.Id, requirement.Value),
            ItemType.TECH => player.TechnologyLevel(requirement.Id) >= requirement.Value,
            ItemType.PLAYER => player.Level >= requirement.Value,
            ItemType.RECIPE => player.TimesMade(requirement.Id) >= requirement.Value,
            ItemType.BUILD_MASTER => player.MasterLevel(requirement.Id) >= requirement.Value,
            ItemType.GRIND_BATTLE => player.Victories(requirement.Id) >= requirement.Value,
            ItemType.MISSION => player.StateOf(requirement.Id) is null or MissionState.Complete,
            _ => true,
        };

    public static bool MeetsAll(this IPlayerProgress player, List<ShortItemDto> requirements) =>
        requirements == null || requirements.TrueForAll(player.Meets);

    /// <summary>Whether the player has got so far that something else takes its place.</summary>
    /// <param name="until">Empty for what never ends.</param>
    public static bool HasOutgrown(this IPlayerProgress player, List<ShortItemDto> until) =>
        until.Count > 0 && player.MeetsAll(until);

    public static bool MeetsAny(this IPlayerProgress player, List<ShortItemDto> requirements) =>
        requirements is not { Count: > 0 } || requirements.Exists(player.Meets);
}

/// <summary>
/// What requirements ask about a player, in the client as in the server. The answer is null for what does not exist.
/// </summary>
public interface IPlayerProgress
{
    int Level { get; }

    /// <summary>Whether the player has so much of a currency, or knows a recipe.</summary>
    bool Has(string id, long count);
    int TimesMade(string recipe);
    int? HouseLevel(string building);
    int? MasterLevel(string building);
    int? TechnologyLevel(string technology);
    int? Victories(string expedition);
    MissionState? StateOf(string mission);
}
