/*
 * Plays the server's side of the tutorial for one account and checks which requests every lesson
 * accepts or refuses. Client requests go through SendRequest and come back as "ok" or an error
 * text, while battles, crafts and grants are applied straight to the account with RunTurn. Lesson
 * state is read from the last quest_list push, so the checks see what the client would see. The
 * helpers share the signed-in client in _new, and the order of calls matters, because each lesson
 * opens only after the reward of the one before it has been collected.
 */
namespace Korvo.Tests.Tutorial;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's part of the first hour, with the same requests as the client's tutorials.</summary>
public sealed class LessonRulesTests : ServerFixture
{
    /// <summary>
    /// The two refusals differ: NotNow answers a request that does not fit the current lesson, and
    /// KeptForLesson answers an attempt to part with gear that a coming lesson needs.
    /// </summary>
    const string NotNow = "error_not_this_lesson";
    const string KeptForLesson = "error_kept_for_lesson";
    /// <summary>
    /// Sword and Mace lack the rarity ending, so the StartsWith lookups find them as they are, but
    /// an exact comparison needs "_common" appended. Shield already has its ending.
    /// </summary>
    const string Sword = "wpn_sword_warrior_01";
    const string Mace = "wpn_hammer_tank_02";
    const string Shield = "arm_shield_01_common";

    /// <summary>
    /// Not readonly, because the restart test replaces it with a second sign-in under the same
    /// name.
    /// </summary>
    TestClient _new;

    public LessonRulesTests()
        : base(BuiltContent.Game)
    {
        // Set before the sign-in, so that the account begins with the first lesson in stage
        // PreHard.
        Server.Game.HasTutorial = true;
        _new = SignIn("new");
    }

    /// <param name="hasOwnHeroes">
    /// Whether the guided part is over. The player then has his own heroes instead of those for the tutorial.
    /// </param>
    void CheckStage(TutorialType stage, bool hasOwnHeroes) =>
        RunTurn(
            _new,
            turn =>
            {
                // The stage and the heroes are checked together because they change at different
                // moments: PreHard and Hard both go with tutorial heroes, Soft and Finished with
                // the player's own.
                Assert.Equal(stage, turn.Account.Info.tutorialStep);
                Assert.Equal(hasOwnHeroes, turn.Account.Info.ReplacedTutorialUnits);
                // Before the guided part ends the property must be missing or null, not "0",
                // because GetValueOrDefault gives null for a missing key.
                Assert.Equal(
                    hasOwnHeroes ? "1" : null,
                    turn.Account.Info.customProperties.GetValueOrDefault("tutorEnd")
                );
            }
        );

    /// <summary>
    /// Parsed again from the latest push at each access, so a value read before a request does not
    /// change with it; read the property again after each step.
    /// </summary>
    List<PlayerQuestDto> Quests => Json.Read<QuestListDto>(_new.GetLastPush(quest_list)).Quests;
    /// <summary>
    /// Null when no tutorial quest is listed, in which case the helpers that read its Id or status
    /// throw.
    /// </summary>
    PlayerQuestDto Lesson => Quests.Find(quest => quest.QuestType == QuestType.Tutorial);
    /// <summary>
    /// Copied inside the turn, so the list can be examined after the turn has ended.
    /// </summary>
    List<CityRequestClientView> Buyers => RunTurn(_new, turn => Json.Copy(turn.Account.Trades.Open));
    /// <summary>
    /// Sorted, so the expected names can be written as a fixed list whatever order the account
    /// keeps its heroes in.
    /// </summary>
    string[] Team =>
        [
            .. RunTurn(
                    _new,
                    turn =>
                        turn.Account.VisibleHeroes.FindAll(hero => hero.IsAvailable).ConvertAll(hero => hero.TemplateId)
                )
                .Order(),
        ];

    string SendFromNewPlayer(RemoteEventName request) => SendRequest(_new, request);

    /// <summary>
    /// The same request ends a lesson and collects its reward; the quest's status at that moment
    /// decides which of the two happens.
    /// </summary>
    string Complete() => SendRequest(_new, quest_complete, Lesson.Id);

    void Publish(DomainEvent domainEvent) => RunTurn(_new, turn => turn.Publish(domainEvent));

    /// <summary>
    /// No battle is fought. Publishing the event is enough for the lesson, and the empty reward
    /// keeps the inventory as it was.
    /// </summary>
    void WinBattle(string battle) =>
        Publish(
            new BattleEnded(
                new()
                {
                    BattleType = BattleType.TUTORIAL,
                    MissionId = battle,
                    Reward = [],
                },
                true,
                []
            )
        );

    /// <summary>
    /// Replaces the whole crafting process: the recipe's first result is granted, and what the
    /// grant returns is recorded as the crafted item. The argument is evaluated first, so the item
    /// is granted before the craft is recorded.
    /// </summary>
    void RecordCraft(string recipe) =>
        RunTurn(
            _new,
            turn =>
            {
                var made = turn.Config.CraftRecipesMap[recipe];
                turn.RecordCraft(made, turn.Grant(made.Result[0]));
            }
        );

    /// <summary>
    /// Calls the turn directly instead of sending equip_artifact. It takes the first item whose
    /// template starts with the given text, and throws if the player has none.
    /// </summary>
    string Equip(string hero, string gear) =>
        RunTurn(
            _new,
            turn => turn.EquipItem(hero, turn.Account.Inventory.Find(item => item.TemplateId.StartsWith(gear)).Id).Error
        );

    /// <summary>The two ways to lose what a lesson needs: selling it, or giving it to another hero.</summary>
    string Sell(string gear) => SendRequest(_new, item_sell, Find(gear));

    /// <summary>
    /// Goes through the client's request, unlike Equip, so that the server's refusal can be
    /// observed.
    /// </summary>
    string GiveToConrad(string gear) =>
        _new.SendRequest(
            equip_artifact,
            new ModeHeroArtifactData
            {
                UnitId = "hero_5",
                UnitType = "unit",
                ArtifactId = Find(gear),
            }
        ).Error;

    /// <summary>
    /// Requests name an item by its own Id, not by its template, so the Id has to be looked up
    /// first.
    /// </summary>
    string Find(string gear) =>
        RunTurn(_new, turn => turn.Account.Inventory.Find(item => item.TemplateId.StartsWith(gear)).Id);

    /// <summary>
    /// The defaults form the one combination that the lesson accepts. A test that changes a single
    /// argument therefore knows which one caused the refusal.
    /// </summary>
    string RequestCitizen(
        string item = Shield,
        string citizen = "citizen_innkeeper",
        string building = "house_forge",
        int price = 60
    ) =>
        _new.SendRequest(
            add_citizen_request_hard_tutor,
            new AddCitizenRequestHardTutorModel
            {
                ItemId = item,
                CitizenId = citizen,
                BuildId = building,
                Price = price,
            }
        ).Error;

    /// <summary>Completes a lesson like its script, and then collects the reward like the client.</summary>
    void CompleteLesson(string lesson)
    {
        Assert.Equal(lesson, Lesson.QuestId);
        // Some lessons are already completed by an event, others wait for the client's report.
        // Only the latter get a first request here; afterwards both kinds must be in the same
        // state.
        Assert.Equal("ok", Lesson.IsUserCanComplete ? Complete() : "ok");
        // Reporting the end must not move on to the next lesson yet. That happens only when the
        // second request collects the reward.
        Assert.Equal(lesson, Lesson.QuestId);
        Assert.Equal(QuestStatus.Completed, Lesson.Status);
        Assert.True(Lesson.isServiceQuest);
        Assert.Equal("ok", Complete());
    }

    [Fact]
    public void Lessons_follow_in_order_and_requests_are_accepted_only_at_their_step()
    {
        CheckStage(TutorialType.PreHard, hasOwnHeroes: false);
        Assert.Equal("quest_tutor_1", Lesson.visualScript);
        Assert.Equal(["tutor_hero_1", "tutor_hero_5"], Team);
        // The list is evaluated from top to bottom. An unfinished quest has its own error, while
        // the three requests that belong to later steps are refused as out of turn.
        Assert.Equal(
            ["error_quest_not_done", NotNow, NotNow, NotNow],
            [
                Complete(),
                SendFromNewPlayer(init_hard_tutorial),
                SendFromNewPlayer(replace_tutorial_units),
                RequestCitizen(),
            ]
        );

        WinBattle("tutor_battle_1_1");
        // Accepted only now that the battle is won; the same request was refused above. The stage
        // changes before the first lesson's reward is collected.
        Assert.Equal("ok", SendFromNewPlayer(init_hard_tutorial));
        CheckStage(TutorialType.Hard, hasOwnHeroes: false);
        CompleteLesson("quest_tutor_1");

        // The town will request a sword and a shield, so the storage must not contain any.
        Assert.DoesNotContain(
            RunTurn(_new, turn => turn.Account.Inventory.FindAll(item => item.Status == ItemStatus.NORMAL)),
            item => item.TemplateId is Shield or Sword + "_common"
        );
        // One request object is sent twice with different recipes, so the recipe alone decides
        // between refusal and "ok".
        var forge = new AddMiniGameRequestHardTutorModel { RecipeTemplateId = "make_mace_1" };
        Assert.Equal(NotNow, _new.SendRequest(add_minigame_request_hard_tutor, forge).Error);
        forge.RecipeTemplateId = "make_sword_1";
        Assert.Equal("ok", _new.SendRequest(add_minigame_request_hard_tutor, forge).Error);
        RecordCraft("make_sword_1");
        CompleteLesson("tutor_forge");

        // The shield must exist before a citizen asks for it. Each of the four requests below then
        // has one wrong argument: the price, the item, the citizen or the building.
        RecordCraft("make_shield_1");
        Assert.Equal(
            [NotNow, NotNow, NotNow, NotNow],
            [
                RequestCitizen(price: 6000),
                RequestCitizen(Sword + "_common"),
                RequestCitizen(citizen: "citizen_bard"),
                RequestCitizen(building: "house_mine"),
            ]
        );
        Assert.Equal("ok", RequestCitizen());
        // Repeating the request is accepted but adds nothing: Assert.Single below still finds one
        // buyer.
        Assert.Equal("ok", RequestCitizen());
        var buyer = Assert.Single(Buyers);
        Assert.Equal(60, buyer.Result[0].Value);
        Assert.Equal("citizen_innkeeper", buyer.CitizenId);
        CompleteLesson("tutor_craft");
        // The lesson depends on this sale, so the buyer cannot be sent away, only served.
        Assert.Equal(
            "error_not_this_lesson",
            _new.SendRequest(city_request_reject, new ItemRequestUseModel { RequestId = buyer.Uid }).Error
        );
        Assert.Equal(
            "ok",
            _new.SendRequest(city_request_complete, new ItemRequestUseModel { RequestId = buyer.Uid }).Error
        );
        CompleteLesson("tutor_sell");

        Assert.Equal("ok", Equip("tutor_hero_4", Sword));
        CompleteLesson("quest_tutor_2");
        // Finishing the lesson is not enough to get the player's own heroes; the battle below has
        // to be won first.
        Assert.Equal(NotNow, SendFromNewPlayer(replace_tutorial_units));

        // Until the guided part is over, no other citizens come.
        Server.Time.Advance(TimeSpan.FromHours(1));
        Assert.Empty(Buyers);
        WinBattle("tutor_battle_3_1");
        Assert.Equal("ok", SendFromNewPlayer(replace_tutorial_units));
        CheckStage(TutorialType.Soft, hasOwnHeroes: true);
        Assert.Equal(["hero_1", "hero_3", "hero_5"], Team);

        // Hloin has kept Conrad's sword, so Conrad got the new one. Nobody may start his first own battle without a
        // weapon.
        Assert.All(
            RunTurn(
                _new,
                turn =>
                    turn.Account.Heroes.FindAll(hero => hero.IsAvailable)
                        .ConvertAll(hero => turn.FindItems(hero.EquippedArtifacts))
            ),
            gear => Assert.Contains(gear, item => item.TemplateId.StartsWith("wpn_"))
        );
        // The clock has not been advanced since the list was found empty, so these buyers come
        // with the end of the guided part and not with time.
        Assert.NotEmpty(Buyers);
        CompleteLesson("quest_tutor_3");

        // Both items are held back from the start, although the mace is needed one lesson earlier
        // than the shield.
        Assert.Equal(
            [KeptForLesson, KeptForLesson, KeptForLesson, KeptForLesson],
            [Sell(Mace), GiveToConrad(Mace), Sell("arm_shield_02"), GiveToConrad("arm_shield_02")]
        );
        Equip("hero_3", Mace);
        CompleteLesson("tutor_role");
        // The mace has served its lesson, but the shield is still refused until hero_3 wears it.
        Assert.Equal([KeptForLesson, KeptForLesson], [Sell("arm_shield_02"), GiveToConrad("arm_shield_02")]);
        Equip("hero_3", "arm_shield_02");
        CompleteLesson("tutor_shield");

        // Mission camp_1_1 belongs to tutor_mission_1, and so on up to 4. The victory is granted
        // without a battle.
        for (int mission = 1; mission <= 4; mission++)
        {
            RunTurn(_new, turn => turn.GrantMissionVictory(turn.Config.GetMission($"camp_1_{mission}"), []));
            CompleteLesson($"tutor_mission_{mission}");
        }
        // At this point the lesson is the only quest; story quests are expected further below,
        // after tutor_research.
        Assert.Single(Quests);
        CompleteLesson("tutor_home");
        RunTurn(_new, turn => turn.Grant(ItemType.BUILD.Of("house_school", 1)));
        CompleteLesson("tutor_school");
        RunTurn(
            _new,
            turn =>
            {
                // Here the grant is followed by an event that announces the technology, whereas
                // the school above needed only the grant.
                turn.Grant(ItemType.TECH.Of("tech_heavy_armor", 1));
                turn.Publish(new TechnologyLearned("tech_heavy_armor", 1));
            }
        );
        CompleteLesson("tutor_research");
        // The quest also counts what the player has done before.
        Assert.Contains(Quests, quest => quest is { QuestId: "quest_planks", QuestType: QuestType.Story });
        // This lesson ends by an event that the client reports itself, with the Id of the lesson.
        Assert.Equal("ok", SendRequest(_new, quest_player_event, Lesson.Id));
        CompleteLesson("tutor_quests");
        CheckStage(TutorialType.Finished, hasOwnHeroes: true);
    }

    /// <summary>The client closes before it can report the end of a lesson. The next sign-in completes it.</summary>
    [Fact]
    public void Completed_lessons_are_not_repeated_after_a_restart()
    {
        // The first lesson ends with a battle.
        WinBattle("tutor_battle_1_1");
        // Winning alone leaves the lesson started, because the client has not reported its end.
        // The sign-in below has to make up for that.
        Assert.Equal(QuestStatus.Started, Lesson.Status);
        _new = SignIn("new");
        Assert.Equal(QuestStatus.Completed, Lesson.Status);
        Complete(); // Collects the reward.
        // Stage Hard is reached although init_hard_tutorial was never sent in this test, so the
        // sign-in has to cover that request too.
        CheckStage(TutorialType.Hard, hasOwnHeroes: false);

        // The second lesson ends as usual, without a restart.
        Assert.Equal("tutor_forge", Lesson.QuestId);
        RecordCraft("make_sword_1");
        CompleteLesson("tutor_forge");

        // The third lesson ends with a shield. The next one is about selling it, so there must be a buyer.
        Assert.Equal("tutor_craft", Lesson.QuestId);
        RecordCraft("make_shield_1");
        // No citizen was requested in this test, so the buyer found below can only come from the
        // server itself.
        _new = SignIn("new");
        Complete(); // Collects the reward.
        Assert.Equal("tutor_sell", Lesson.QuestId);
        Assert.Single(Buyers);
    }

    [Fact]
    public void Skipping_the_tutorial_by_test_command_gives_the_usual_final_state()
    {
        Assert.Equal("ok", _new.SendRequest(chat, new SendChatMessageData { Message = "!adm skiptutor" }).Error);
        CheckStage(TutorialType.Finished, hasOwnHeroes: true);
        Assert.Equal(QuestStatus.Completed, Lesson.Status); // The first lesson, which had already started.
        Complete(); // Collects the reward.
        Assert.Equal(["hero_1", "hero_3", "hero_5"], Team);
        // No tutorial quest may remain once the reward of the first lesson is collected, so Lesson
        // would be null from here on.
        Assert.All(Quests, quest => Assert.Equal(QuestType.Story, quest.QuestType));

        // Ada has never had a tutorial.
        Assert.Equal(RunTurn(Ada, DescribeOutfits), RunTurn(_new, DescribeOutfits));

        // The player also gets what the skipped lessons would have brought, such as a mace.
        Assert.True(RunTurn(_new, turn => turn.Account.CountItems(Mace + "_common")) > 0);

        // Gives one sorted line for each worn item, the hero's template followed by the item's.
        // Templates are used because two accounts can be compared by them, unlike by item Ids.
        static string[] DescribeOutfits(Turn turn) =>
            [
                .. turn
                    .Account.Heroes.Where(hero => hero.IsAvailable)
                    .SelectMany(hero =>
                        turn.FindItems(hero.EquippedArtifacts).Select(item => $"{hero.TemplateId} {item.TemplateId}")
                    )
                    .Order(),
            ];
    }
}
