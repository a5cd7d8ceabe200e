/*
 * Finds an achievement's texts and its two icons by Id, with a linear search.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names, descriptions and icons of achievements.</summary>
public sealed class AchievementsConfig
{
    public List<AchievementConfig> Achievements = [];

    /// <summary>
    /// Returns false and a null config for an unknown id; the first of several equal ids wins.
    /// </summary>
    public bool TryGetItem(string id, out AchievementConfig config)
    {
        config = Achievements.Find(x => x.Id == id);
        return config != null;
    }
}

public sealed class AchievementConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public string Description;
    public ContentReference IconEnabled;
    public ContentReference IconDisabled;
}
