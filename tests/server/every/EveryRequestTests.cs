/*
 * Sends the game's requests through RequestAudit, which fails when one does harm. The main theory
 * runs each request that has a handler in two saved games: in the middle game a setup may prepare
 * the player and supply the request, while the late game goes without. FindGameThatAllows decides
 * which game must accept the request, so that a handler that merely refuses early does not count
 * as tested. Two more tests cover requests without a handler, and the audit itself, which has to
 * notice handlers that are careless on purpose.
 */
namespace Korvo.Tests.Server;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.MiniGame;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>An attacker tries every request of the game. New handlers are tested automatically.</summary>
public sealed class EveryRequestTests
{
    /// <summary>
    /// Requests that the attacker can never complete, so that they need their own tests. For the first one, he has no
    /// token.
    /// </summary>
    static readonly RemoteEventName[] NeverAccepted =
    [
        RemoteEventName.login,
        // In a list of records, the attacker fills only one member at a time.
        RemoteEventName.grind_buy_resource,
        // Only lessons have quests that the client completes.
        RemoteEventName.quest_player_event,
        // The attacker is not in a battle.
        RemoteEventName.battle_enter,
        RemoteEventName.battle_ready,
        RemoteEventName.battle_unit_add,
        RemoteEventName.battle_unit_move,
        RemoteEventName.battle_unit_del,
        RemoteEventName.battle_units_swap,
        RemoteEventName.battle_ready_match,
        RemoteEventName.battle_play_speed,
        RemoteEventName.battle_leave,
        RemoteEventName.battle_emotion,
        RemoteEventName.battle_spell_cast,
        RemoteEventName.replay_data,
        RemoteEventName.battle_next_step,
        RemoteEventName.battle_cheat_switch_step_update,
        RemoteEventName.battle_cheat_kill_unit,
        // These commands work only on test realms.
        RemoteEventName.adm_macros_get,
        RemoteEventName.adm_macros_save,
    ];

    /// <summary>
    /// Requests that the attacker could not guess, or that the late game has already passed. Each function prepares the
    /// middle game, and returns the request to start from.
    /// </summary>
    static readonly Dictionary<RemoteEventName, Func<Turn, IRemoteData>> Setups = new()
    {
        [RemoteEventName.upgrade_house] = turn => new UpgradeHouseData { HouseID = "house_forge_2" },
        [RemoteEventName.force_upgrade_house] = turn => new UpgradeHouseData { HouseID = "house_garden_2" },
        [RemoteEventName.complete_upgrade_house] = turn =>
        {
            // Lets the running upgrade end at this moment, so that it can be completed without
            // waiting. The house is found by its plain name, while the request names it with the
            // level, house_garden_2.
            turn.Account.FindHouse("house_garden").UpgradeTimeEnd = turn.UnixNow;
            return new CompleteUpgradeHouseData { HouseID = "house_garden_2" };
        },
        [RemoteEventName.house_collect_res] = turn => new ExtractedResourcesCollectRequestModel
        {
            HouseType = "house_farm",
            ResourceId = "food",
        },
        [RemoteEventName.unit_unlock] = turn => new UnitUpRequestDto { UnitId = "hero_6" },
        [RemoteEventName.unit_up] = turn => new UnitUpRequestDto
        {
            UnitId = "hero_5",
            EventCmd = UnitUpRequestDto.LEVEL_UP_CMD_EVENT,
            Level = 3,
        },
        [RemoteEventName.unit_up_many_levels] = turn => new UnitUpRequestDto { UnitId = "hero_5", Level = 5 },
        [RemoteEventName.try_tower_start] = turn => new TryBattleStartData
        {
            MissionId = $"tower_{turn.Account.Info.TowerLevel}",
        },
        [RemoteEventName.battle_chest_reward] = turn =>
        {
            // Sets the wins to exactly the number that a chest costs, taken from the content
            // tables, so that the setup still fits when that number changes.
            turn.GetUpdatedStanding().ChestWins = turn.Content.Tables.Ladder.WinsForChest;
            return new SimpleStringDto();
        },
        [RemoteEventName.ladder_reward_take] = turn =>
        {
            // The gift is added under the same ID that the request names. With a different ID
            // there would be nothing to take.
            turn.Account.Standing.SeasonGifts.Add(new() { Id = "gift", Rewards = [ItemType.COIN.Of("soft", 5)] });
            return new TakeLadderRewardRequestDto { LadderRewardId = "gift" };
        },
        [RemoteEventName.ladder_page] = turn => new GlobalLadderLeaderboardRequestDto { PageNo = 1, PageSize = 100 },
        [RemoteEventName.ladder_tier] = turn => new LadderLeagueRequestDto { TierId = "silver" },
        [RemoteEventName.daily_quest_collect] = turn => new SimpleStringDto
        {
            Data = turn.Account.QuestDay.Quests.Find(quest => quest.Status == QuestStatus.Completed).QuestId,
        },
        [RemoteEventName.rune_insert] = turn =>
        {
            // The technology comes before the items, because inserting a rune depends on it. Both
            // IDs in the request are those of the granted items, not the names they were granted
            // by.
            turn.Grant(ItemType.TECH.Of("tech_runes"));
            string sword = GrantItem(turn, ItemType.BASE_ITEM, "wpn_sword_warrior_01");
            return new InsertRuneModel { ItemId = sword, RuneId = GrantItem(turn, ItemType.RUNE, "rune_ember_1") };
        },
        [RemoteEventName.merge_start] = turn =>
        {
            const string sword = "wpn_sword_warrior_02_rare";
            turn.GrantBeyondLimits(ItemType.ITEM.Of(sword, 3));
            // This fourth sword is granted apart from the three above, because only its own ID
            // lets it receive a rune and be named in ItemUIDs. The merge is thus tried with an
            // item that carries a rune.
            string runed = GrantItem(turn, ItemType.ITEM, sword);
            turn.Account.GetItem(runed).Customization.Rune = ItemType.RUNE.Of("rune_ember_1");
            return new CraftRequestDto { CraftId = "merge_wpn_sword_warrior_02_epic", ItemUIDs = [runed] };
        },
        [RemoteEventName.minigame] = turn =>
        {
            // Reads the ingredients from the recipe, so they follow any change to it. The recipe
            // has to be the one that is named within Uuid, here make_mace_1.
            turn.Grant(turn.Config.CraftRecipesMap["make_mace_1"].Ingredients);
            return new MiniGameResultModel
            {
                Uuid = "forge-make_mace_1-0",
                Result = "wpn_hammer_tank_01_rare",
                ItemUIDs = [],
            };
        },
        [RemoteEventName.tech_learn] = turn =>
        {
            turn.GrantBeyondLimits(ItemType.COIN.Of("soft", 600), ItemType.COIN.Of("plank", 12));
            return new TechnologyLevelupRequestDto { TechId = "tech_mining", Level = 1 };
        },
        [RemoteEventName.tech_reset] = turn => new SimpleStringDto { Data = "tab_research" },
        [RemoteEventName.replace_citizen_request_item] = turn =>
        {
            // Rewrites the first open trade instead of creating one, so the saved game must have
            // at least one; otherwise the index throws.
            var trade = turn.Account.Trades.Open[0];
            trade.RequestType = ItemRequestType.buy;
            trade.Request =
            [
                new()
                {
                    Type = ItemType.COIN,
                    Id = "wood",
                    Value = 1,
                },
            ];
            trade.Status = default;
            // The trade accepts a common sword as replacement, and the sword granted below is
            // chosen to fit. Changing the type or rarity here means changing that item too.
            trade.ReplacementInfo = [new ArtifactReplacemenReplacetInfo { ArtifactTypes = [ArtifactType.Wpn_Sword] }];
            trade.RaritiesForReplace = [Rarity.Common];
            return new ItemRequestReplaceModel
            {
                RequestId = trade.Uid,
                ItemId = GrantItem(turn, ItemType.BASE_ITEM, "wpn_sword_warrior_01"),
            };
        },
        [RemoteEventName.craft_favorite_mode] = turn => new AddToFavouriteRequest
        {
            craftId = "make_knife_1",
            Mode = 1,
        },
        [RemoteEventName.customization_apply] = turn =>
        {
            string shield = GrantItem(turn, ItemType.BASE_ITEM, "arm_shield_02");
            // The shield is worn first, as the customization names both the hero and the item.
            // Unit and shield must be the same in both requests.
            turn.ExecuteRequest(
                RemoteEventName.equip_artifact,
                new ModeHeroArtifactData { UnitId = "hero_1", ArtifactId = shield }
            );
            return new AddCustomizationModel { UnitId = "hero_1", ItemId = shield };
        },
        [RemoteEventName.enchant_item] = turn =>
        {
            // The coins must be there before the request is sent. The scroll's ID is taken from
            // what the grant returns, and the helmet's likewise through GrantItem.
            turn.GrantBeyondLimits(ItemType.COIN.Of("soft", 2000), ItemType.COIN.Of("crystal", 4));
            return new EnchantItemModel
            {
                ItemId = GrantItem(turn, ItemType.BASE_ITEM, "chr_helms_light_01"),
                EnchantmentId = turn.GrantBeyondLimits(ItemType.ENCHANT_ITEM.Of("ench_owl", 2))[0].Id,
            };
        },
        [RemoteEventName.buy_in_game_item] = turn => new InternalPurchaseRequestDto { Key_code = "chest_wood_1" },
        [RemoteEventName.start_transaction] = turn => new TransactionRequestModel
        {
            StoreKey = "gems_1",
            Uuid = "gems_1",
        },
        [RemoteEventName.open_transaction] = turn => new OpenTransactionModel
        {
            StoreType = "XSOLLA",
            ItemType = "PURCHASE",
            ItemId = "gems_1",
        },
        [RemoteEventName.cancel_transaction] = turn => new CancelTransactionModel
        {
            TransactionId = CreateChargedPayment(turn),
        },
        [RemoteEventName.process_transaction] = turn => new ProcessTransactionModel
        {
            TransactionId = CreateChargedPayment(turn),
        },
        [RemoteEventName.rate_us] = turn =>
        {
            // Removes the stars given so far, so that the answer to question 1 is not a repeated
            // one.
            turn.Account.Info.RateUsStars.Clear();
            return new RateUsRemoteDTO { QuestionNumber = 1, NumberOfStar = 5 };
        },
        [RemoteEventName.link_account] = turn =>
        {
            // Records the sign-in for the user who owns this player, under the same name that the
            // request then links. If the two names differed, the link would refer to an unrecorded
            // sign-in.
            turn.RecordSignIn("GP_lead", turn.FindUserByPlayer(turn.Account.Id));
            return new LinkAccount(SocialConst.CredentialType.PLATFORM, "GP_lead");
        },
        [RemoteEventName.chat_get] = turn => new SimpleStringDto { Data = "general" },
        [RemoteEventName.chat_private_open] = turn => new ChatOpenChannelRequestModel
        {
            OtherPlayerId = turn.GetNeighbours()[0],
        },
        [RemoteEventName.chat_message_complaint] = CreateComplaint,
        [RemoteEventName.chat_message_remove] = turn =>
        {
            // Runs the moderator command directly, with no arguments, so that the player has the
            // role before he removes a message. The request has the same form as a complaint.
            HandlerRegistry.Default.Commands["moderator"](turn, []);
            return CreateComplaint(turn);
        },
        [RemoteEventName.chat_player_ban] = turn =>
        {
            HandlerRegistry.Default.Commands["moderator"](turn, []);
            return new ChatBanPlayerRequestModel { PlayerId = turn.GetNeighbours()[0], SecondsToBan = 60 };
        },
        [RemoteEventName.friends_accept] = turn => CreateFriendRequest(turn, isAsked: true),
        [RemoteEventName.friends_reject] = turn => CreateFriendRequest(turn, isAsked: true),
        [RemoteEventName.friends_cancel] = turn => CreateFriendRequest(turn, isAsked: false),
        [RemoteEventName.friends_delete] = turn =>
        {
            // A friend can be deleted only after the request is accepted. The one model serves for
            // both steps, since each needs only the neighbour's ID.
            var friend = CreateFriendRequest(turn, isAsked: true);
            turn.ExecuteRequest(RemoteEventName.friends_accept, friend);
            return friend;
        },
        [RemoteEventName.try_create_duel_battle] = turn => CreateDuelRequest(turn, isAsked: false),
        [RemoteEventName.join_battle_duel] = turn => CreateDuelRequest(turn, isAsked: true),
        [RemoteEventName.init_hard_tutorial] = turn =>
            StartLesson(turn, TutorialType.PreHard, "quest_tutor_1", new SimpleStringDto()),
        [RemoteEventName.replace_tutorial_units] = turn =>
            StartLesson(turn, TutorialType.Hard, "quest_tutor_3", new SimpleStringDto()),
        [RemoteEventName.add_minigame_request_hard_tutor] = turn =>
            StartLesson(
                turn,
                TutorialType.Hard,
                "tutor_forge",
                new AddMiniGameRequestHardTutorModel { RecipeTemplateId = "make_sword_1" }
            ),
        [RemoteEventName.add_citizen_request_hard_tutor] = turn =>
        {
            // The granted item's ID is not needed, because the request names the shield by its
            // kind, arm_shield_01_common.
            GrantItem(turn, ItemType.BASE_ITEM, "arm_shield_01");
            return StartLesson(
                turn,
                TutorialType.Hard,
                "tutor_craft",
                new AddCitizenRequestHardTutorModel
                {
                    ItemId = "arm_shield_01_common",
                    CitizenId = "citizen_innkeeper",
                    BuildId = "house_forge",
                    Price = 60,
                }
            );
        },
        [RemoteEventName.player_try_undelete_account] = turn =>
        {
            // Marks the account as deleted, since otherwise there is nothing to undo.
            turn.Account.Info.IsDeletedAccount = true;
            return new SimpleStringDto();
        },
    };

    /// <summary>Lets a neighbour write an insult, and returns a complaint about it.</summary>
    static MessageComplaintRequestModel CreateComplaint(Turn turn)
    {
        turn.ForPlayer(turn.GetNeighbours()[0])
            .ExecuteRequest(RemoteEventName.chat, new SendChatMessageData { Message = "You goose!" });
        // The message ID is fixed, so this relies on the neighbour's message being number 1 in the
        // general channel. A setup that sends another message there first would make the complaint
        // point to that one.
        return new() { ChannelId = "general", MessageId = "1" };
    }

    /// <summary>Returns a neighbour with an open friend request to or from the player.</summary>
    static FriendsClientRequestModel CreateFriendRequest(Turn turn, bool isAsked)
    {
        // Takes the first neighbour who is online, and throws if there is none.
        var neighbour = turn.ForPlayer(turn.GetNeighbours().First(id => turn.ForPlayer(id).IsOnline()));
        // The flag is seen from the player's side. When he is asked, the neighbour sends the
        // request, as accepting and rejecting need; when he is not, he sends it himself and can
        // cancel it.
        var (asker, asked) = isAsked ? (neighbour, turn) : (turn, neighbour);
        asker.ExecuteRequest(
            RemoteEventName.friends_add,
            new FriendsClientRequestModel { FriendId = asked.Account.Id }
        );
        // Names the neighbour in both directions, because the returned model is sent by the
        // player.
        return new() { FriendId = neighbour.Account.Id };
    }

    /// <summary>
    /// Prepares both sides of a duel. Without isAsked the player is ready to challenge a friend;
    /// with it, the friend has already challenged him and the model carries the offer to join.
    /// </summary>
    static DuelClientRequestModel CreateDuelRequest(Turn turn, bool isAsked)
    {
        // This isAsked concerns the friend request and is true in both cases, so that the player
        // can accept it in the next step. It is independent of the parameter.
        var friend = CreateFriendRequest(turn, isAsked: true);
        turn.ExecuteRequest(RemoteEventName.friends_accept, friend);
        // Has to be set before the friend sends his challenge below.
        turn.Account.Arena.RatingPvpAvailable = true;
        if (isAsked)
            turn.ForPlayer(friend.FriendId)
                .ExecuteRequest(
                    RemoteEventName.try_create_duel_battle,
                    new DuelClientRequestModel { FriendId = turn.Account.Id }
                );
        // BattleId comes from a stored offer, so it is read after the challenge. When no offer is
        // stored, FirstOrDefault gives null and BattleId stays null, which suits the player who
        // only now makes the challenge.
        return new()
        {
            FriendId = friend.FriendId,
            BattleId = turn.GetRecords<DuelOffer>().GetTop(nameof(DuelOffer.From), 1).FirstOrDefault()?.Id,
        };
    }

    /// <summary>Creates a payment that its store has already charged.</summary>
    static string CreateChargedPayment(Turn turn)
    {
        string id = turn.ExecuteRequest<SimpleStringModel>(
            RemoteEventName.open_transaction,
            new OpenTransactionModel
            {
                StoreType = "GOOGLE",
                ItemType = "PURCHASE",
                ItemId = "gems_1",
            }
        ).Data;
        // The command gets no arguments, so it is not told which payment to charge. It therefore
        // has to run after the payment was opened, and before the ID is used to process or cancel
        // it.
        HandlerRegistry.Default.Commands["charge"](turn, []);
        return id;
    }

    /// <summary>Returns the player to the tutorial, with a lesson that is done but not completed.</summary>
    static IRemoteData StartLesson(Turn turn, TutorialType stage, string lesson, IRemoteData request)
    {
        turn.Account.Tutorial.HasBegun = true;
        turn.Account.Info.tutorialStep = stage;
        turn.Account.Info.ReplacedTutorialUnits = false;
        // The saved game must contain this lesson among its story quests; otherwise the next line
        // fails on null.
        var quest = turn.Account.StoryQuests.Find(given => given.QuestId == lesson);
        quest.Status = QuestStatus.Started;
        quest.Count = 1;
        // Hands the request back unchanged, so that a setup can prepare the lesson and return its
        // request in one expression.
        return request;
    }

    /// <summary>
    /// The registry is keyed by text, so the enum value is turned into its name first.
    /// </summary>
    static bool HasHandler(RemoteEventName request) => HandlerRegistry.Default.Requests.ContainsKey($"{request}");

    /// <summary>
    /// Returns the ID of the first granted item, which tells it apart from others of the same kind.
    /// Requests that act on one particular item need this ID.
    /// </summary>
    static string GrantItem(Turn turn, ItemType type, string id) => turn.GrantBeyondLimits(type.Of(id))[0].Id;

    /// <summary>
    /// Combines each request that has a handler with both saved games, so two such requests give
    /// four test cases.
    /// </summary>
    public static MatrixTheoryData<RemoteEventName, string> WithHandlers =>
        new(RemoteEvents.Requests.Keys.Where(HasHandler), ["middle", "late"]);

    [Theory, MemberData(nameof(WithHandlers))]
    public void Every_request_of_an_attacker_is_refused_or_harmless(RemoteEventName request, string savedGame)
    {
        // Some requests are accepted only after a preparation. Their setups prepare the middle game.
        var setup = savedGame == "middle" ? FindSetup(request) : null;

        // Each case gets its own audit, so that no preparation carries over to the next one.
        using var audit = new RequestAudit(savedGame);
        audit.CheckRequest(request, setup); // fails if the request has done any harm

        // A refused request does no harm, but its handler has ended early. So one of the games must allow it.
        if (savedGame == FindGameThatAllows(request))
            Assert.True(
                audit.WasAccepted,
                $"No {request} was accepted, so its handler was not tested completely. Add what it needs to the late game or to the setups."
            );
    }

    /// <summary>
    /// The first table that knows the request wins, so an entry in Setups hides one for the same
    /// request in the other tables. The result is null when none has it, and callers read that as
    /// no setup.
    /// </summary>
    static Func<Turn, IRemoteData> FindSetup(RemoteEventName request) =>
        Setups.GetValueOrDefault(request)
        ?? LabyrinthRequestSetup.All.GetValueOrDefault(request)
        ?? ClanRequestSetup.All.GetValueOrDefault(request)
        ?? AidRequestSetup.All.GetValueOrDefault(request);

    /// <summary>Requests without a setup find all that they need in the late game.</summary>
    static string FindGameThatAllows(RemoteEventName request)
    {
        // This comes first, so a listed request is never expected to succeed, even if it has a
        // setup. Null equals neither saved game, so the test then checks only for harm.
        if (NeverAccepted.Contains(request))
            return null;
        // For example, clan_edit has a setup, so it must be accepted in the middle game, while its
        // late run may be refused.
        return FindSetup(request) == null ? "late" : "middle";
    }

    [Fact]
    public void Requests_without_a_handler_get_an_error()
    {
        using var audit = new RequestAudit("new");
        // These are the events that only the server sends.
        var withoutHandler = Enum.GetValues<RemoteEventName>().Where(name => !HasHandler(name)).ToList();
        // Without this, an empty list would let the test pass without checking a single request.
        Assert.NotEmpty(withoutHandler);

        // The audit expects the error that there is no handler.
        withoutHandler.ForEach(name => audit.CheckRequest(name));
    }

    /// <summary>
    /// Each text is a part of the message that the audit must give for the careless handler of that
    /// request. When the audit's wording changes, these have to change with it.
    /// </summary>
    [Theory]
    [InlineData(RemoteEventName.currency_sell, "makes a count negative")]
    [InlineData(RemoteEventName.item_sell, "causes a server error")]
    [InlineData(RemoteEventName.item_sell_pack, "changes counts without Pay, Take or Grant")]
    [InlineData(RemoteEventName.merge_start, "was used up with its Rune")]
    [InlineData(RemoteEventName.quest_complete, "gives something for nothing")]
    [InlineData(RemoteEventName.tech_reset, "gives something for nothing")]
    [InlineData(RemoteEventName.profile_change_frame, "takes something for nothing")]
    [InlineData(RemoteEventName.profile_change_name, "stores a text of any length")]
    [InlineData(RemoteEventName.friends_statistics, "changes another player's account")]
    [InlineData(RemoteEventName.player_public, "changes another player's account")]
    [InlineData(RemoteEventName.friends_add, "takes items from another player")]
    public void The_audit_detects_careless_handlers(RemoteEventName request, string finding)
    {
        using var audit = new RequestAudit("new", typeof(CarelessHandlers));
        // If the audit finds nothing, there is no exception and the message is null, so the
        // assertion fails. A different finding fails it too.
        Assert.Contains(finding, Record.Exception(() => audit.CheckRequest(request))?.Message);
    }

    /// <summary>
    /// Takes the place of the game's handlers in the audit above. Each method makes one kind of
    /// mistake, and its request name ties it to the expected finding, so correcting a method here
    /// would break its test.
    /// </summary>
    static class CarelessHandlers
    {
        [Request(RemoteEventName.currency_sell)]
        static void SellWithoutCountCheck(Turn turn, SellCurrencyDto request)
        {
            var item = turn.Account.GetItem(request.CurrencyToSell);
            // Acts only when more is sold than the player has. With 3 held and 5 sold, the count
            // becomes -2.
            if (request.Count > item.Count)
                item.Count -= request.Count;
        }

        /// <summary>
        /// Trim throws when the request has no Data, and that is the server error the audit should
        /// report.
        /// </summary>
        [Request(RemoteEventName.item_sell)]
        static void SellWithoutNullCheck(Turn turn, SimpleStringDto request) => turn.SpendItem(request.Data.Trim());

        /// <summary>
        /// Removes the items from the list itself instead of calling SpendItem, so the counts
        /// change without being accounted for.
        /// </summary>
        [Request(RemoteEventName.item_sell_pack)]
        static void RemoveItemsDirectly(Turn turn, SellItemDto request) =>
            turn.Account.Inventory.RemoveAll(item => request.ItemsToSell.Contains(item.Id));

        [Request(RemoteEventName.merge_start)]
        static void SpendItemWithRune(Turn turn, CraftRequestDto request)
        {
            // Creates the item itself, so that the finding does not depend on what the saved game
            // holds. The rune must be set before the item is spent.
            string runed = GrantItem(turn, ItemType.ITEM, "wpn_sword_warrior_01_common");
            turn.Account.GetItem(runed).Customization.Rune = ItemType.RUNE.Of("rune_ember_1");
            turn.SpendItem(runed);
        }

        /// <summary>
        /// Neither checks nor remembers anything, so each repetition gives another trophy and coin.
        /// </summary>
        [Request(RemoteEventName.quest_complete)]
        static void RepeatForever(Turn turn, SimpleStringDto request)
        {
            turn.Account.Info.Trophies++;
            turn.Grant(ItemType.COIN.Of("soft"));
        }

        [Request(RemoteEventName.tech_reset)]
        static void GrantFreePremium(Turn turn, SimpleStringDto request) => turn.Grant(ItemType.PREMIUM.Of("premium"));

        [Request(RemoteEventName.profile_change_frame)]
        static void ChargeForNothing(Turn turn, SimpleStringDto request) => turn.Pay(ItemType.COIN.Of("soft"));

        /// <summary>
        /// Keeps the text as it came, with no limit on its length.
        /// </summary>
        [Request(RemoteEventName.profile_change_name)]
        static void StoreAnyName(Turn turn, SimpleStringDto request) => turn.Account.Info.Name = request.Data;

        /// <summary>
        /// Takes the next ID as the other player. Scheduling a timer for him already counts as
        /// changing his account, although the timer itself does nothing.
        /// </summary>
        [Request(RemoteEventName.friends_statistics)]
        static void ScheduleForOtherPlayer(Turn turn, SimpleStringDto request) =>
            turn.ForPlayer(turn.Account.Id + 1).Schedule(turn.Now.AddDays(1), Later);

        [TimerHandler("test_later")]
        static void Later(Turn turn) { }

        /// <summary>
        /// Here the request chooses the other player, unlike in the handler above, but the finding
        /// is the same.
        /// </summary>
        [Request(RemoteEventName.player_public)]
        static void ChangeOtherPlayer(Turn turn, SimpleIntDto request) =>
            turn.ForPlayer(request.data).Account.Info.Trophies++;

        /// <summary>
        /// The attribute declares that other players are changed, so the audit has to object to
        /// something else: that the other player pays.
        /// </summary>
        [Request(RemoteEventName.friends_add, ChangesOtherPlayers = true)]
        static void ChargeOtherPlayer(Turn turn, FriendsClientRequestModel request) =>
            turn.ForPlayer(turn.Account.Id + 1).Pay(ItemType.COIN.Of("soft"));
    }
}
