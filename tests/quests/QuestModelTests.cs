/*
 * Checks how the client turns records from the server into quest lists, notification badges and
 * mission rewards. Most tests hand records straight to the models of a signed-in client, with
 * UpdateQuests as the way into QuestData, and then read what the categories, the notification
 * source or the controllers make of them. A record must be applied before the lists are read, and
 * a later record takes the place of an earlier one. One test builds its own QuestData around an
 * empty configuration to see records wait. The xUnit collection keeps these tests from running in
 * parallel with others of the same collection.
 */
namespace Korvo.Tests.Quests;

using DailyMissions;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Game.SmallQuests;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.Game.DTO.NotificationBadgeType;

/// <summary>How the client's models represent the server's quests.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class QuestModelTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so each test has its own signed-in
    /// pair, which Dispose ends.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();

    QuestData Quests => _pair.GetService<QuestData>();
    /// <summary>
    /// The cast and the key must fit the configuration received at sign-in. CreateQuest uses the
    /// same key as its CategoryType, so its quests end up here.
    /// </summary>
    MainQuestCategory Story => (MainQuestCategory)Quests.QuestCategories["StoryQuests"];

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Id and QuestId differ on purpose: for "done" they are "done" and "template_done", so an
    /// assertion shows which of the two a model uses. By default a quest is started and stands at 0
    /// of 4.
    /// </summary>
    static PlayerQuestDto CreateQuest(
        string id,
        int count = 0,
        int of = 4,
        QuestStatus status = QuestStatus.Started,
        int order = 0,
        bool isService = false
    ) =>
        new()
        {
            Id = id,
            QuestId = "template_" + id,
            Name = id,
            CategoryType = "StoryQuests",
            TargetCurrentCount = count,
            Status = status,
            SortOrder = order,
            Target = new() { RequiredCount = of },
            isServiceQuest = isService,
        };

    void UpdateQuests(params PlayerQuestDto[] quests) =>
        Quests.Update(new() { Quests = [.. quests], QuestButtonEnabled = true });

    [Fact]
    public void Quests_are_sorted_by_progress_and_then_by_their_order()
    {
        // The quests arrive in reverse, and by SortOrder alone "done" would come last. The shares
        // 4/4 and 2/4 go first, and the order 1 before 2 decides only between the two quests at
        // 0/4.
        UpdateQuests(
            CreateQuest("late", order: 2),
            CreateQuest("early", order: 1),
            CreateQuest("half", count: 2, of: 4, order: 3),
            CreateQuest("done", count: 4, of: 4, status: QuestStatus.Completed, order: 4)
        );
        Assert.Equal(["done", "half", "early", "late"], Story.SortedQuests.Select(quest => quest.Id));
    }

    [Fact]
    public void Service_quests_are_hidden_until_they_are_switched_on()
    {
        UpdateQuests(CreateQuest("ordinary", order: 1), CreateQuest("service", order: 2, isService: true));
        Assert.Equal(["ordinary"], Story.SortedQuests.Select(quest => quest.Id));
        // Hiding affects the sorted list of the category only. The model still holds the service
        // quest, so switching it on needs no new record from the server.
        Assert.Equal(["ordinary", "service"], Quests.AllQuests.Select(quest => quest.Id));

        Quests.ShowServiceQuests(true);
        Assert.Equal(["ordinary", "service"], Story.SortedQuests.Select(quest => quest.Id));
    }

    [Fact]
    public void Quests_of_an_unknown_category_are_dropped()
    {
        var unknown = new PlayerQuestDto
        {
            Id = "unknown",
            QuestId = "unknown",
            CategoryType = "Elsewhere",
        };
        UpdateQuests(CreateQuest("known"), unknown);
        // The known quest in the same record must survive, so one bad category does not spoil the
        // whole update.
        Assert.Equal(["known"], Quests.AllQuests.Select(quest => quest.Id));
        Assert.Null(Quests.GetQuest(unknown.QuestId));
    }

    [Fact]
    public void An_update_replaces_all_quests()
    {
        UpdateQuests(CreateQuest("removed"), CreateQuest("open", count: 2));
        UpdateQuests(CreateQuest("open", count: 3));
        Assert.Equal(["open"], Story.SortedQuests.Select(quest => quest.Id));
    }

    /// <summary>
    /// A tag reaches from a "&lt;" to the next "&gt;". "1 &lt; 2" has no "&gt;" and stays whole,
    /// while in "a &lt; b &lt;i&gt;c&lt;/i&gt;" the piece "&lt; b &lt;i&gt;" goes as one tag, which
    /// leaves "a c".
    /// </summary>
    [Theory]
    [InlineData("<b>First</b> steps", "First steps")]
    [InlineData("1 < 2", "1 < 2")]
    [InlineData("a < b <i>c</i>", "a c")]
    public void A_toast_names_a_quest_without_its_markup(string name, string shown) =>
        Assert.Equal(shown, BaseQuest.RemoveTags(name));

    [Fact]
    public void Badges_mark_quests_and_chests_until_they_are_collected()
    {
        var source = _pair.GetService<QuestNotificationSource>();
        UpdateQuests(CreateQuest("done", 4, status: QuestStatus.Completed), CreateQuest("open"));
        // With 10 points, the chest for 20 is out of reach, the one for 10 can be opened, and the
        // one for 5 is already collected, so a single chest badge is due. Of the quests, only "d"
        // waits to be collected.
        Quests.UpdateDailyQuests(
            new()
            {
                NextUpdateTime = 77,
                Points = 10,
                DailyQuestButtonEnabled = true,
                Quests =
                [
                    new() { QuestId = "d", Status = QuestStatus.Completed },
                    new() { QuestId = "e", Status = QuestStatus.Collected },
                ],
                Chests =
                [
                    new() { RequiredPoints = 20, Status = DailyChestStatus.Available },
                    new() { RequiredPoints = 10, Status = DailyChestStatus.Available },
                    new() { RequiredPoints = 5, Status = DailyChestStatus.Collected },
                ],
            }
        );
        (NotificationBadgeType, string)[] marks =
        [
            (COMPLETED_QUEST, "DailyQuests;d"),
            (NOT_COLLECTED_QUEST_CHEST, "DailyQuests"),
            (DAILY_QUESTS_UPDATED, "DailyQuests"),
            (COMPLETED_QUEST, "StoryQuests;template_done"),
        ];
        // Both sides are sorted, so the order in which the source lists its badges does not
        // matter. The story badge carries the QuestId, "template_done", and not the Id.
        Assert.Equal(marks.Order(), source.GetNotifications().Select(mark => (mark.Type, mark.Hierarchy)).Order());

        // The badge for new daily quests follows from no quest or chest, so rebuilding the list
        // must not bring it back once the player has seen it.
        Assert.True(source.UnmarkNotification(new() { Type = DAILY_QUESTS_UPDATED }));
        source.RecreateNotification();
        Assert.DoesNotContain(source.GetNotifications(), mark => mark.Type == DAILY_QUESTS_UPDATED);
        // This record has the same update time but neither quests nor chests, so the badges of the
        // previous record have to disappear with them.
        Quests.UpdateDailyQuests(new() { NextUpdateTime = 77 });
        Assert.DoesNotContain(source.GetNotifications(), mark => mark.Hierarchy.StartsWith("Daily"));
    }

    [Fact]
    public void Quests_received_before_the_configuration_are_kept_until_it_arrives()
    {
        var configuration = new DynamicConfig(); // still empty
        var quests = new QuestData(
            _pair.GetService<CategoryFactory>(),
            _pair.GetService<UIMessenger>(),
            _pair.GetService<NotificationController>(),
            configuration
        );
        // This instance shares the services of the signed-in client but not its configuration, so
        // it has no known categories yet.
        quests.Initialize();

        quests.Update(new() { Quests = [CreateQuest("early")] });
        quests.UpdateDailyQuests(new() { Quests = [new() { QuestId = "early daily" }] });
        Assert.Empty(quests.AllQuests);

        var receivedConfiguration = _pair.GetService<DynamicConfig>();
        // Nothing is sent again after this call. The quests seen below can only come from the two
        // records kept above.
        configuration.UpdateConfig(receivedConfiguration);
        Assert.Equal("early", Assert.Single(quests.AllQuests).Id);
        var dailyQuests = ((DailyQuestCategory)quests.QuestCategories["DailyQuests"]).DailyQuests;
        Assert.Equal("early daily", Assert.Single(dailyQuests).QuestId);
    }

    [Fact]
    public void Unreadable_possible_rewards_are_skipped_and_an_empty_record_ends_the_quest()
    {
        var missions = _pair.GetService<DailyMissionsController>();
        // Only the first three entries can be read. The others have an amount that is no number,
        // an unknown kind, no text at all, or no id and amount.
        const string Loot = "spell:spell_bomb_01:1:2;gold:soft:100;stone:stone_1:3:5;gold:soft:lots;moon:x:1;;coin";
        missions.UpdateData(
            new()
            {
                Id = "x",
                IsAccepted = true,
                PossibleItems = Loot,
            }
        );
        var daily = missions.CurrentDaily;
        Assert.Equal(1, daily.PossibleSpellsCount);
        Assert.Equal(1, daily.PossibleGoldCount);
        Assert.Equal(1, daily.PossibleBlackStonesCount);
        Assert.Equal(0, daily.PossibleResourcesCount);
        Assert.Equal(3, daily.AllPossibleRewards.Count);
        // No reward here is an artifact, so the lowest and highest rarity show the values they
        // have without one.
        Assert.Equal(Rarity.Astral, daily.MinArtifactsRarity);
        Assert.Equal(Rarity.Common, daily.MaxArtifactsRarity);
        Assert.False(daily.IsDailyMissionsExist);
        missions.UpdateData(new());
        Assert.Null(missions.CurrentDaily);

        var small = _pair.GetService<SmallQuestsController>();
        small.UpdateData(
            new()
            {
                Id = "y",
                CitizenUId = "nell",
                PossibleItems = "coin:wood:50;catalyst:catalyst_01:1:3",
            }
        );
        // The expected order is the reverse of that in PossibleItems, so the test also fixes how
        // the rewards are arranged.
        Assert.Equal(
            ["catalyst_01", "wood"],
            small.GetSmallQuest("nell").AllPossibleRewards.Select(item => item.ItemId)
        );
        small.UpdateData(new());
        Assert.Null(small.CurrentSmallQuest);
    }
}
