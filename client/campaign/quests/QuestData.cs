namespace Korvo.Game.Quests;

using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>The player's quests, as the server sends them.</summary>
public sealed class QuestData
{
    public List<PlayerQuestDto> Quests { get; private set; } = [];
    /// <summary>Becomes true with the first list.</summary>
    public SpecialReactiveProperty<bool> IsQuestsInited { get; } = new(false);

    public void Update(QuestListDto record)
    {
        Quests = record.Quests ?? [];
        IsQuestsInited.Value = true;
    }
}
