namespace Korvo.Game.DTO;

/// <summary>A quest of the player.</summary>
public sealed class PlayerQuestDto
{
    public string Id;
    public string QuestId;
    public string Name;
    public string Desc;
    public string TargetName;
    public string TargetDesc;
    public QuestStatus Status;

    /// <summary>The player completes it by hand.</summary>
    public bool IsUserCanComplete;
    public int TargetCurrentCount;
    public string CategoryType;
    public QuestType QuestType;
    public BaseQuestTarget Target;
    public bool DisableQuickShow;
    public int SortOrder;
    public List<ChanceShortItemDto> PossibleItems;
    public List<DialogDTO> Dialogs;
    public string visualScript;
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
