namespace Korvo.Game.DTO;

public sealed class PlayerQuestDto
{
    public string Id;
    public string QuestId;
    public string Name;
    public string Desc;
    public string TargetName;
    public string TargetDesc;
    public QuestStatus Status;

    /// <summary>If true, the client decides when the quest is completed.</summary>
    public bool IsUserCanComplete;
    public int TargetCurrentCount;
    public string CategoryType;
    public QuestType QuestType;
    public BaseQuestTarget Target;

    /// <summary>If true, the quest's button only closes the screen, instead of showing where the goal is.</summary>
    public bool DisableQuickShow;
    public int SortOrder;
    public List<ChanceShortItemDto> PossibleItems;
    public List<DialogDTO> Dialogs;
    public string visualScript;

    /// <summary>Whether the quest is hidden in the player's lists.</summary>
    public bool isServiceQuest;
}

public enum QuestType
{
    Story = 0,
    Side = 1,
    Daily = 2,
    Login7 = 3,
    Login30 = 4,
    Achiev = 5,
    Evento = 6,
    Daily_reward = 7,
    Tutorial = 8,
}
