namespace Korvo.Game.DTO;

/// <summary>The player's open quests, without the daily ones.</summary>
public sealed class QuestListDto
{
    /// <summary>The next daily reset, in Unix seconds.</summary>
    public long DailyUpdateTime;
    public List<ShortItemDto> ResetPrice;
    public List<PlayerQuestDto> Quests;
    public List<string> PromotionQuests;
    public bool QuestButtonEnabled;
}
