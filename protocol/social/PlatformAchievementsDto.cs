/*
 * Carries achievement progress as a list of entries, each with a current value and a goal.
 */
namespace Korvo.Game.SteamAchievement;

/// <summary>The player's progress in the store's achievements.</summary>
public sealed class PlatformAchievementsDto
{
    public List<SteamAchievementDto> SteamAchievementView = [];
}

public sealed class SteamAchievementDto
{
    /// <summary>
    /// The explicit key keeps the JSON unchanged if the field is renamed; the same holds for the
    /// two below.
    /// </summary>
    [JsonProperty("templateId")]
    public string TemplateId;

    [JsonProperty("current")]
    public int Current;

    [JsonProperty("goal")]
    public int Goal;
}
