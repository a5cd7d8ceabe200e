namespace Korvo.Protocol;

/// <summary>Checks whether a player has met the requirements of something in the game.</summary>
public static class Requirements
{
    /// <summary>Whether a requirement is met. Always true for types without a rule, and for unknown missions.</summary>
    public static bool Meets(this IPlayerProgress player, ShortItemDto requirement) =>
        requirement.Type switch
        {
            ItemType.BUILD => player.GetHouseLevel(requirement.Id) >= requirement.Value,
            ItemType.COIN => player.HasItem(requirement.Id, requirement.Value),
            ItemType.TECH => player.GetTechnologyLevel(requirement.Id) >= requirement.Value,
            ItemType.PLAYER => player.Level >= requirement.Value,
            ItemType.RECIPE => player.GetCraftCount(requirement.Id) >= requirement.Value,
            ItemType.BUILD_MASTER => player.GetMasterLevel(requirement.Id) >= requirement.Value,
            ItemType.GRIND_BATTLE => player.GetVictoryCount(requirement.Id) >= requirement.Value,
            ItemType.MISSION => player.GetMissionState(requirement.Id) is null or MissionState.Complete,
            _ => true,
        };

    public static bool MeetsAll(this IPlayerProgress player, List<ShortItemDto> requirements) =>
        requirements == null || requirements.TrueForAll(player.Meets);

    /// <summary>Whether the player has reached the point at which something is no longer offered to him.</summary>
    /// <param name="limits">The requirements for this point; empty if there is none.</param>
    public static bool HasOutgrown(this IPlayerProgress player, List<ShortItemDto> limits) =>
        limits.Count > 0 && player.MeetsAll(limits);

    public static bool MeetsAny(this IPlayerProgress player, List<ShortItemDto> requirements) =>
        requirements is not { Count: > 0 } || requirements.Exists(player.Meets);
}

/// <summary>A player's progress, on which requirements depend. The values are null for ids that do not exist.</summary>
public interface IPlayerProgress
{
    int Level { get; }

    /// <summary>Whether the player has this amount of a currency, or knows this recipe.</summary>
    bool HasItem(string id, long count);
    int GetCraftCount(string recipeId);
    int? GetHouseLevel(string buildingType);
    int? GetMasterLevel(string buildingType);
    int? GetTechnologyLevel(string technologyId);
    int? GetVictoryCount(string expeditionId);
    MissionState? GetMissionState(string missionId);
}
