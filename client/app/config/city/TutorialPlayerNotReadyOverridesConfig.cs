namespace Korvo.Settings.Content;

/// <summary>Missions that require certain quests of the tutorial.</summary>
public sealed class TutorialPlayerNotReadyOverridesConfig
{
    public List<TutorialPlayerNotReadyOverride> Data = [];

    public bool TryGetConfig(string missionId, out TutorialPlayerNotReadyOverride config)
    {
        config = Data.Find(x => x.MissionId == missionId);
        return config != null;
    }
}

/// <summary>The quests that a mission requires, and the message if they are not completed.</summary>
public sealed class TutorialPlayerNotReadyOverride : ConfigEntry
{
    public string MissionId;
    public string[] RequiredQuests = [];
    public string MessageKey;
}
