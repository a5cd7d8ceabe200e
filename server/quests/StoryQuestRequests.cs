namespace Korvo.LocalServer;

using Korvo.Const.Battle;
using Korvo.Game.DTO.Quests;

/// <summary>The line of quests that leads through the game. Each opens once the rewards of those before it have been taken.</summary>
static class StoryQuestRequests
{
    [View(RemoteEventName.quest_list)]
    static QuestListDto All(Turn turn) => new()
    {
        DailyUpdateTime = turn.NextDay(), ResetPrice = [], PromotionQuests = [], QuestButtonEnabled = true,
        Quests =
        [
            .. from given in turn.Account.StoryQuests
               where given.Status != QuestStatus.Collected
               let template = TemplateOf(turn, given)
               where template != null
               select Describe(turn, given, template),
        ],
    };

    /// <summary>Sent again and again by some clients, so a reward that was taken already is no error.</summary>
    [Request(RemoteEventName.quest_complete, RepliesWithChanges = true)]
    static QuestCollectModel Collect(Turn turn, SimpleStringDto request)
    {
        var (quest, template) = Find(turn, request.Data);
        if (quest.Status == QuestStatus.Collected) return new() { Reward = [] };
        turn.Require(quest.Status == QuestStatus.Completed || template.IsDoneByClient, "error_quest_not_done");
        quest.Status = QuestStatus.Collected;
        turn.Refresh(RemoteEventName.quest_list);
        var reward = turn.GrantBeyondLimits(template.Gives);
        turn.Announce(new StoryQuestCollected(quest.QuestId));
        return new() { Reward = reward };
    }

    /// <summary>The client has seen what the server cannot.</summary>
    [Request(RemoteEventName.quest_player_event)]
    static QuestCollectModel Witness(Turn turn, SimpleStringDto request)
    {
        var (quest, template) = Find(turn, request.Data);
        turn.Require(template is { Target.Type: QuestTargetType.player_event, Counts: null });
        if (quest.Status == QuestStatus.Started) Advance(turn, quest, template, template.Target.RequiredCount);
        return new() { Reward = [] };
    }

    [Hears]
    static void Follow(Turn turn, Happening happening)
    {
        if (turn.Account is not { IsStandIn: false } account) return;
        foreach (var quest in account.StoryQuests.FindAll(quest => quest.Status == QuestStatus.Started))
            if (TemplateOf(turn, quest) is { } template)
                Advance(turn, quest, template, account.Standing(template, turn.Config) ?? quest.Count + turn.Progress(template.Target, happening));
        if (happening is Arrived or StoryQuestCollected or MissionWon or LevelReached or HouseRaised) GiveNext(turn);
    }

    static void GiveNext(Turn turn)
    {
        var given = turn.Account.StoryQuests;
        foreach (var template in turn.Content.Rules.Quests.Story)
        {
            if (given.Exists(quest => quest.QuestId == template.Id) || !turn.Account.MeetsAll(template.Needs)) continue;
            if (!template.After.TrueForAll(before => given.Exists(quest => quest.QuestId == before && quest.Status == QuestStatus.Collected))) continue;
            given.Add(new() { Id = turn.Account.NewUid(), QuestId = template.Id });
            Advance(turn, given[^1], template, turn.Account.Standing(template, turn.Config) ?? 0);
            turn.Refresh(RemoteEventName.quest_list);
        }
    }

    static void Advance(Turn turn, GivenQuest quest, StoryQuestTemplate template, long count)
    {
        count = Math.Clamp(count, 0, template.Target.RequiredCount);
        if (count == quest.Count && count < template.Target.RequiredCount) return;
        quest.Count = count;
        if (count == template.Target.RequiredCount) quest.Status = QuestStatus.Completed;
        turn.Refresh(RemoteEventName.quest_list);
    }

    static (GivenQuest Quest, StoryQuestTemplate Template) Find(Turn turn, string id) =>
        turn.Account.StoryQuests.Find(quest => quest.Id == id) is { } quest && TemplateOf(turn, quest) is { } template
            ? (quest, template)
            : throw new Refusal("error_quest_gone");

    static StoryQuestTemplate TemplateOf(Turn turn, GivenQuest quest) => turn.Content.Rules.Quests.Story.Find(template => template.Id == quest.QuestId);

    static PlayerQuestDto Describe(Turn turn, GivenQuest quest, StoryQuestTemplate template) => new()
    {
        Id = quest.Id, QuestId = quest.QuestId, Name = quest.QuestId + ".name", Desc = quest.QuestId + ".text",
        TargetName = $"quest_target.{template.Target.Type}".ToLowerInvariant(), TargetDesc = quest.QuestId + ".text",
        Status = quest.Status, IsUserCanComplete = template.IsDoneByClient, TargetCurrentCount = (int)quest.Count, CategoryType = "StoryQuests",
        QuestType = QuestType.Story, Target = template.Target,
        // On no map: who asks for such a battle is met in the streets.
        DisableQuickShow = template.Target is BattleQuest { BattleType: BattleType.SMALL_QUEST },
        SortOrder = turn.Content.Rules.Quests.Story.IndexOf(template), Dialogs = [],
        PossibleItems = [.. template.Gives.Select(reward => new ChanceShortItemDto
        {
            Item = reward, MinCount = (int)reward.Value, MaxCount = (int)reward.Value, DropChance = 1,
        })],
    };
}

/// <summary>The player has taken the reward of a quest of the story.</summary>
public sealed record StoryQuestCollected(string QuestId) : Happening;
