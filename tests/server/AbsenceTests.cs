namespace Korvo.Tests.Server;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>A player who returns after a day or half a year finds all that he had earned, but only once.</summary>
public sealed class AbsenceTests() : ServerFixture(BuiltContent.Game)
{
    const string Wood = "wood";

    /// <param name="Prepare">Leaves something that the player can collect later.</param>
    /// <param name="Collect">Collects it like a player, and returns the amount.</param>
    sealed record PendingReward(string Game, Action<Turn> Prepare, Func<Turn, long> Collect, long Expected = 1);

    static readonly Dictionary<string, PendingReward> PendingRewards = new()
    {
        ["craft"] = new(
            "late",
            turn =>
            {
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
                turn.Account.Letters.Clear();
                turn.SendLetter("letter_chests", [ItemType.COIN.Of(Wood, 7)]);
            },
            turn => MeasureGain(turn, Wood, mail_reward_take, CreateMailRequest(turn)),
            Expected: 7
        ),
        ["chests of the day"] = new(
            "late",
            turn =>
            {
                turn.Account.Letters.Clear();
                turn.Account.QuestDay.Points = 1000;
                turn.Account.QuestDay.OpenedChests = [];
            },
            turn =>
            {
                var chests = turn
                    .Account.Letters.Where(letter => !letter.Reward.IsRewardCollected)
                    .SelectMany(letter => letter.Reward.Rewards)
                    .Count(gift => gift.Type == ItemType.LOOTBOX);
                turn.ExecuteRequest(mail_reward_take, CreateMailRequest(turn));
                return chests;
            },
            Expected: BuiltContent.Game.Tables.Quests.Chests.Count
        ),
        ["chests of the clan"] = new(
            "late",
            turn =>
            {
                turn.Account.Hunter.Chest = 0;
                turn.Account.Hunter.AddChest(1);
                turn.Account.Hunter.AddChest(2);
            },
            turn => turn.ExecuteRequest(clan_collect_chest, new SimpleStringDto()).Error == ServerError.OK ? 1 : 0,
            Expected: 2
        ),
        ["chest of the arena"] = new(
            "late",
            turn => turn.GetStanding().ChestWins = turn.Content.Tables.Ladder.WinsForChest,
            turn => turn.ExecuteRequest(battle_chest_reward, new SimpleStringDto()).Error == ServerError.OK ? 1 : 0
        ),
        ["gift of a season"] = new(
            "late",
            turn => turn.Account.Standing.SeasonGifts.Add(new() { Id = "gift", Rewards = [ItemType.COIN.Of(Wood, 5)] }),
            turn =>
                MeasureGain(turn, Wood, ladder_reward_take, new TakeLadderRewardRequestDto { LadderRewardId = "gift" }),
            Expected: 5
        ),
        ["battle"] = new(
            "late",
            turn => turn.ExecuteRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" }),
            turn =>
            {
                if (turn.Server.Battles.FindBattle(turn.Player) is not { } waiting)
                    return 0;
                turn.Server.Battles.Remove(waiting);
                return 1;
            }
        ),
        ["order"] = new(
            "late",
            turn =>
            {
                var gems = turn.GetProducts().First(product => product.Reward is [{ Id: "hard" }]);
                turn.StartPayment(gems, "XSOLLA").State = PaymentState.Charged;
            },
            turn =>
            {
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
            Expected: 9
        ),
    };

    public static MatrixTheoryData<string, int> Absences => new([.. PendingRewards.Keys], [1, 8, 31, 180]);

    [Theory, MemberData(nameof(Absences))]
    public void Uncollected_rewards_survive_an_absence_and_can_be_collected_only_once(string pendingReward, int days)
    {
        var (game, prepare, collect, expected) = PendingRewards[pendingReward];
        LoadSavedGame(game);
        RunTurn(Ada, prepare);
        Ada.Dispose();
        Server.Step();
        RestartServer(TimeSpan.FromDays(days));
        using var back = SignIn("ada");

        // Some of them consist of two chests, which are collected one by one. All other tries must give nothing.
        long taken = 0;
        for (int tries = 0; tries < 4; tries++)
            GetTurnError(back, turn => taken += collect(turn));
        Assert.Equal(expected, taken);
    }

    /// <summary>
    /// At the next sign-in, the server repeats a reward that the client may not have received. Any message from the
    /// client proves that it has, but a busy client can be silent for some seconds.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Rewards_already_seen_are_not_shown_again_after_signing_in(bool isChest)
    {
        LoadSavedGame("late");
        if (isChest)
            Ada.SendRequest(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = "chest_wood_1" });
        else
            Ada.SendRequest(run_auto_battle, new TryAutoBattleStartData { MissionId = "grind_wood_1" });

        // At the server's first check, the client is still silent. At the second one, it has sent something.
        var untilNextCheck = TimeSpan.FromSeconds(3);
        Server.Step(untilNextCheck);
        Ada.SendRequest(time, new SimpleStringDto());
        Server.Step(untilNextCheck);

        Ada.Dispose();
        Server.Step();
        using var back = SignIn("ada");
        Assert.DoesNotContain(back.ReceivedEvents, message => message.name == nameof(reward));
    }

    static TakeCraftRequestDto CreateCraftRequest(Turn turn) =>
        new() { Uid = turn.Account.RunningCrafts.FirstOrDefault()?.Record.Uid, Unlimited = true };

    static MailRewardTakeRequestDto CreateMailRequest(Turn turn) =>
        new() { MailIds = turn.Account.Letters.ConvertAll(letter => letter.Metadata.Id) };

    static long MeasureGain(Turn turn, string currency, RemoteEventName name, IRemoteData request)
    {
        long before = turn.Account.CountItems(currency);
        turn.ExecuteRequest(name, request);
        return turn.Account.CountItems(currency) - before;
    }
}
