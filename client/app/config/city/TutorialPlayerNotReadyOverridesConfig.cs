namespace Korvo.Settings.Content;

/// <summary>Missions that want certain quests done first.</summary>
public sealed class TutorialPlayerNotReadyOverridesConfig
{
    public List<TutorialPlayerNotReadyOverride> Data = [];

    public bool TryGetConfig(string missionId, out TutorialPlayerNotReadyOverride config)
    {
        config = Data.Find(x => x.MissionId == missionId);
        return config != null;
    }
}

/// <summary>The quests that one mission wants, and what is said when they are missing.</summary>
public sealed class TutorialPlayerNotReadyOverride : ConfigEntry
{
    public string MissionId;
    public string[] RequiredQuests = [];
    public string MessageKey;
}
