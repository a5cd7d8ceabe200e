/*
 * Checks that what a player has earned outlives his absence and a restart of the server, and that
 * he gets it a single time. The first test takes its cases from a table of rewards: one function
 * leaves the reward in a saved game, another collects it after the restart and measures the gain,
 * and further attempts must gain nothing. The other two tests cover the window in which a reward
 * was sent but perhaps not received: they sign out after a varying number of later messages and
 * look at what the next sign-in repeats.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>A player who returns after a day or half a year finds all that he had earned, but only once.</summary>
public sealed class AbsenceTests() : ServerFixture(BuiltContent.Game)
{
    const string Wood = "wood";

    /// <param name="Prepare">Leaves something that the player can collect later.</param>
    /// <param name="Collect">
    /// Collects it like a player, and returns the amount; only 1 if the amount depends on chance or time.
    /// </param>
    /// <param name="RequestsNeeded">How many requests the player needs to collect everything.</param>
    sealed record PendingReward(
        string Game,
        Action<Turn> Prepare,
        Func<Turn, long> Collect,
        long ExpectedGain = 1,
        int RequestsNeeded = 1
    );

    /// <summary>
    /// The key is the name of the test case, because a theory can pass a string on to another
    /// process, but not these functions. To add a reward, make sure that Collect returns 0 or is
    /// refused once everything is taken, since the test calls it three more times.
    /// </summary>
    static readonly Dictionary<string, PendingReward> PendingRewards = new()
    {
        ["craft"] = new(
            "late",
            turn =>
            {
                // CreateCraftRequest takes the first running craft, so this one must be alone. Its
                // ingredients are granted next, whatever the saved game holds.
                turn.Account.RunningCrafts.Clear();
                turn.GrantBeyondLimits(turn.Config.CraftRecipesMap["make_ingot"].Ingredients);
                turn.ExecuteRequest<CraftStartResultModel>(craft_start, new CraftRequestDto { CraftId = "make_ingot" });
            },
            turn => MeasureGain(turn, "ingot", craft_collect, CreateCraftRequest(turn)) > 0 ? 1 : 0
        ),
        ["building"] = new(
            "middle",
            _ => { },
            turn =>
            {
                // Nothing was prepared, so the saved game itself must contain an upgrade of the
                // garden that can be completed. The gain is one level; a repeated request finds
                // the new level as its starting point and gains 0.
                int before = turn.Account.FindHouse("house_garden").Level;
                turn.ExecuteRequest(
                    complete_upgrade_house,
                    new CompleteUpgradeHouseData { HouseID = turn.Account.FindHouse("house_garden").ID }
                );
                return turn.Account.FindHouse("house_garden").Level - before;
            }
        ),
        ["store"] = new(
            "middle",
            turn => turn.Account.Inventory.Find(item => item.TemplateId == Wood).Count = 0,
            turn =>
                MeasureGain(
                    turn,
                    Wood,
                    house_collect_res,
                    new ExtractedResourcesCollectRequestModel { HouseType = "house_sawmill", ResourceId = Wood }
                ) > 0
                    ? 1
                    : 0
        ),
        ["letter"] = new(
            "late",
            turn =>
            {
                // CreateMailRequest asks for the rewards of all letters. Without the old ones, the
                // gain in wood is exactly the 7 of this letter.
                turn.Account.Letters.Clear();
                turn.SendLetter("letter_chests", [ItemType.COIN.Of(Wood, 7)]);
            },
            turn => MeasureGain(turn, Wood, mail_reward_take, CreateMailRequest(turn)),
            ExpectedGain: 7
        ),
        ["chests of the day"] = new(
            "late",
            turn =>
            {
                turn.Account.Letters.Clear();
                // A day with many points but no opened chest. The player does not open them
                // himself: by the time he collects, the server must have sent him every chest of
                // the table by letter.
                turn.Account.QuestDay.Points = 1000;
                turn.Account.QuestDay.OpenedChests = [];
            },
            turn =>
            {
                // Counted before the request, because afterwards the letters are collected. For
                // the same reason, a second attempt counts 0, although the request is sent again.
                var chests = turn
                    .Account.Letters.Where(letter => !letter.Reward.IsRewardCollected)
                    .SelectMany(letter => letter.Reward.Rewards)
                    .Count(gift => gift.Type == ItemType.LOOTBOX);
                turn.ExecuteRequest(mail_reward_take, CreateMailRequest(turn));
                return chests;
            },
            ExpectedGain: BuiltContent.Game.Tables.Quests.Chests.Count
        ),
        ["chests of the clan"] = new(
            "late",
            turn =>
            {
                turn.Account.ClanBoss.Chest = 0;
                // Two chests wait, and a request takes one of them, hence the two requests that
                // this reward needs.
                turn.Account.ClanBoss.AddChest(1);
                turn.Account.ClanBoss.AddChest(2);
            },
            turn => turn.ExecuteRequest(clan_collect_chest, new SimpleStringDto()).Error == ServerError.OK ? 1 : 0,
            RequestsNeeded: 2
        ),
        ["chest of the arena"] = new(
            "late",
            turn => turn.GetUpdatedStanding().ChestWins = turn.Content.Tables.Ladder.WinsForChest,
            turn => turn.ExecuteRequest(battle_chest_reward, new SimpleStringDto()).Error == ServerError.OK ? 1 : 0
        ),
        ["gift of a season"] = new(
            "late",
            turn => turn.Account.Standing.SeasonGifts.Add(new() { Id = "gift", Rewards = [ItemType.COIN.Of(Wood, 5)] }),
            turn =>
                MeasureGain(turn, Wood, ladder_reward_take, new TakeLadderRewardRequestDto { LadderRewardId = "gift" }),
            ExpectedGain: 5
        ),
        ["battle"] = new(
            "late",
            turn => turn.ExecuteRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" }),
            turn =>
            {
                // The reward is the battle itself, which must still be waiting after the restart.
                // Removing it stands for playing it to its end, so that the next attempt finds
                // none and returns 0.
                if (turn.Server.Battles.FindCurrentBattle(turn.Player) is not { } waiting)
                    return 0;
                turn.Server.Battles.Remove(waiting);
                return 1;
            }
        ),
        ["order"] = new(
            "late",
            turn =>
            {
                // A product that gives nothing but "hard", so that the gain in this currency shows
                // whether the order was delivered.
                var gems = turn.GetProducts().First(product => product.Reward is [{ Id: "hard" }]);
                // The player has paid, but has not received anything yet. This is the state in
                // which a lost order would cost him money.
                turn.StartPayment(gems, "XSOLLA").State = PaymentState.Charged;
            },
            turn =>
            {
                // The payment stays in the list after its delivery, so repeated attempts name the
                // same order again.
                string order = turn.Account.Payments[^1].Id;
                return
                    MeasureGain(
                        turn,
                        "hard",
                        process_transaction,
                        new ProcessTransactionModel { TransactionId = order }
                    ) > 0
                    ? 1
                    : 0;
            }
        ),
        ["aid"] = new(
            "late",
            turn =>
                turn.GetRecords<AidInquiry>()
                    .Add(
                        new()
                        {
                            Id = "aid",
                            Clan = turn.FindClan().Id,
                            Player = turn.Account.Id,
                            Item = ItemType.COIN.Of(Wood, 9),
                            Received = 9,
                        }
                    ),
            turn =>
                MeasureGain(turn, Wood, collect_aid_inquiry, new AidInquiryCollectRequestModel { Inquiries = ["aid"] }),
            ExpectedGain: 9
        ),
    };

    /// <summary>
    /// Every reward is combined with every absence: 11 rewards and 4 lengths in days make 44 test
    /// cases.
    /// </summary>
    public static MatrixTheoryData<string, int> Absences => new([.. PendingRewards.Keys], [1, 8, 31, 180]);

    [Theory, MemberData(nameof(Absences))]
    public void Uncollected_rewards_survive_an_absence_and_can_be_collected_only_once(string pendingReward, int days)
    {
        var reward = PendingRewards[pendingReward];
        LoadSavedGame(reward.Game);
        RunTurn(Ada, reward.Prepare);

        // The server takes a step after the connection has closed, so that it handles the
        // departure before it is restarted with a later clock.
        Ada.Dispose();
        Server.Step();
        RestartServer(TimeSpan.FromDays(days));
        using var back = SignIn("ada");

        for (int i = 0; i < reward.RequestsNeeded; i++)
            Assert.Equal(reward.ExpectedGain, RunTurn(back, reward.Collect));

        // However often the player tries it again, the server either refuses the request or gives nothing.
        long furtherGain = 0;
        // A refusal leaves the lambda before the addition, so the sum stays as it was. Only a
        // request that succeeds and gives something can raise it above 0.
        for (int i = 0; i < 3; i++)
            GetTurnError(back, turn => furtherGain += reward.Collect(turn));
        Assert.Equal(0, furtherGain);
    }

    [Theory, InlineData(1), InlineData(3)]
    public void A_chest_already_seen_is_not_shown_again_after_signing_in(int laterMessages)
    {
        LoadSavedGame("late");
        var chest = new InternalPurchaseRequestDto { Key_code = "chest_wood_1" };
        Assert.Equal("ok", Ada.SendRequest(buy_in_game_item, chest).Error);
        Assert.Contains("reward", Ada.TakeEventNames());

        // Any message that the client sends later proves that it has received the reward.
        SendMessagesLater(laterMessages);
        Leave();
        using var back = SignIn("ada");
        Assert.DoesNotContain(back.ReceivedEvents, message => message.name == "reward");
    }

    [Theory, InlineData(0), InlineData(1), InlineData(3)]
    public void The_rewards_of_a_victory_are_shown_again_only_if_they_were_missed(int laterMessages)
    {
        LoadSavedGame("late");
        var battle = new TryAutoBattleStartData { MissionId = "grind_wood_1" };
        Assert.Equal("ok", Ada.SendRequest(run_auto_battle, battle).Error);
        // The battle must be won, or there would be no rewards whose repetition could be tested.
        Assert.Equal("Win", Json.Read<BattleResultModel>(Ada.WaitForPush(battle_result)).Status);

        // Any message that the client sends later proves that it has received the result.
        bool wasMissed = laterMessages == 0;
        if (!wasMissed)
            SendMessagesLater(laterMessages);
        Leave();
        using var back = SignIn("ada");

        // The result itself is never repeated, only its rewards.
        Assert.DoesNotContain(back.ReceivedEvents, message => message.name == "battle_result");
        Assert.Equal(wasMissed, back.ReceivedEvents.Exists(message => message.name == "reward"));
    }

    /// <summary>
    /// The server repeats a reward at the next sign-in if the client has sent nothing since. But a busy client can be
    /// silent for some seconds, so the server checks this several times.
    /// </summary>
    void SendMessagesLater(int count)
    {
        // With a count of 1, the server runs for 3.2 s, gets a message and runs for another 3.2 s.
        // With 3, there are four such steps, or 12.8 s in total, with a message between each two.
        var untilNextCheck = TimeSpan.FromSeconds(3.2);
        for (int i = 0; i < count; i++)
        {
            Server.Step(untilNextCheck); // At the first check, the client is still silent.
            Ada.SendRequest(time, new SimpleStringDto());
        }
        // Gives the server the time to notice the last message before the player leaves.
        Server.Step(untilNextCheck);
    }

    void Leave()
    {
        Ada.Dispose();
        Server.Step();
    }

    /// <summary>
    /// Once the craft is collected, no craft is running and the Uid is null. The repeated attempts
    /// thus send a request that names no craft.
    /// </summary>
    static TakeCraftRequestDto CreateCraftRequest(Turn turn) =>
        new() { Uid = turn.Account.RunningCrafts.FirstOrDefault()?.Record.Uid, Unlimited = true };

    /// <summary>
    /// Includes letters whose rewards are already taken, so that repeated attempts really ask for
    /// them again.
    /// </summary>
    static MailRewardTakeRequestDto CreateMailRequest(Turn turn) =>
        new() { MailIds = turn.Account.Letters.ConvertAll(letter => letter.Metadata.Id) };

    /// <summary>
    /// Compares the player's stock instead of believing the answer to the request. If the request
    /// is refused, the exception skips the comparison.
    /// </summary>
    static long MeasureGain(Turn turn, string currency, RemoteEventName name, IRemoteData request)
    {
        long before = turn.Account.CountItems(currency);
        turn.ExecuteRequest(name, request);
        return turn.Account.CountItems(currency) - before;
    }
}
