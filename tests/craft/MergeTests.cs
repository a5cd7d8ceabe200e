/*
 * Tests the rules of merging and of the offers that can follow a merge or a craft, mostly by
 * calling the client's controllers instead of tapping. Prepare and CreateProcess select a merge,
 * Start sends it to the server, and FailWithOffer carries one through to a failure that can be
 * saved for gems. AnswerOffer then accepts or declines without the popup. Random draws are set
 * with SetNextOutcomes shortly before the step that uses them: a merge draws its success first and
 * the offer next. The offers are followed in OfferStorage, and their place in the queue of popups
 * in RewardModel.
 */
namespace Korvo.Tests.Craft;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Logging;

public sealed class MergeTests : CraftFixture
{
    /// <summary>
    /// Without a rarity, this id stands for axes of any rarity when they are counted or removed. A
    /// count of one here and one for a full id means that there is no second axe.
    /// </summary>
    const string Axe = "wpn_axe_warrior_01";
    const string Uncommon = Axe + "_uncommon";
    const string Rare = Axe + "_rare";

    /// <summary>
    /// Reading this fails unless exactly one offer is active, so it is also a check.
    /// </summary>
    OfferItem Offer => Assert.Single(_pair.GetService<OfferStorage>().ActiveOffer);

    [Theory]
    [InlineData(3, 3, 12.9f, 1, 12)] // Only the whole percentages of the catalyst count.
    [InlineData(5, 3, 50, 1, 50 * 0.8f * 0.8f)] // Two levels too low.
    [InlineData(3, 5, 50, 1, 50 * 1.1f * 1.1f)] // Two levels higher.
    [InlineData(3, 3, 15, 2, 15 / 2f)] // Twice as difficult.
    public void The_boost_of_a_catalyst_depends_on_levels_and_difficulty(
        int resultLevel,
        int catalystLevel,
        float chance,
        float difficulty,
        float boost
    )
    {
        var settings = new GeneralParams { LevelDifferenceMergeFactor = 0.8f, LevelDifferenceCatalystFactor = 1.1f };
        // The factor is applied once for each level of difference: 0.8 * 0.8 = 0.64 turns a chance
        // of 50 into 32, and 1.1 * 1.1 = 1.21 turns it into 60.5. Equal levels give 1.
        float levelFactor = MergeRules.GetLevelFactor(settings, resultLevel, catalystLevel);
        var recipe = new CraftRecipeDto { MergeDifficultFactor = difficulty };
        // The fraction of the chance is dropped, so 12.9 counts as 12, and the difficulty divides
        // the boost: 15 / 2 = 7.5.
        Assert.Equal(boost, MergeRules.GetCatalystBoost(recipe, levelFactor, chance), 0.001f);
    }

    [Fact]
    public void The_server_uses_the_displayed_merge_chance() =>
        Middle.Run(() =>
        {
            var merge = Prepare();
            merge.SetCatalyst(merge.AvailableCatalysts[0]);
            long catalysts = CountOwned("catalyst_01");
            // The catalyst must add at least one point without making the merge certain. Otherwise
            // the comparison with the server could succeed even if one side ignored the catalyst.
            Assert.InRange(merge.ChancePercent, merge.GetChancePercentWithoutCatalyst() + 1, 99);

            // The merge uses up both axes and the catalyst.
            Start(merge);
            Assert.Equal(merge.ChancePercent, QueryServer(turn => turn.Account.RunningCrafts[0].MergeChance));
            Assert.Equal(0, CountOwned(Axe));
            Assert.Equal(catalysts - 1, CountOwned("catalyst_01"));
            Assert.Equal("catalyst_01", OnlySlot.craftProgressData.CatalystItem);
        });

    [Fact]
    public void Catalysts_being_merged_cannot_boost_and_certain_merges_use_none() =>
        Middle.Run(() =>
        {
            // The merge needs both catalysts of the player.
            var merge = CreateProcess("merge_catalyst_02");
            Assert.Equal(2, CountOwned("catalyst_01"));
            Assert.Empty(merge.AvailableCatalysts);

            // With a third one, the merge is certain anyway, so this one is left.
            ChangeOnServer(turn => turn.GrantBeyondLimits(ItemType.CATALYST.Of("catalyst_01")));
            merge.SetCatalyst(Assert.Single(merge.AvailableCatalysts));
            Start(merge);
            // Of three catalysts, the merge takes two as its pieces. The selected third one would
            // be gone too if the server had used it as a boost.
            Assert.Equal(1, CountOwned("catalyst_01"));
        });

    [Theory]
    [InlineData(true, Rare), InlineData(false, Uncommon)]
    public void A_failed_merge_can_be_saved_once(bool isAccepted, string keptAxe) =>
        Middle.Run(() =>
        {
            ExpectRefusal("error_offer_gone"); // For the second answer.

            // This daily quest counts new gear, also from merges that succeed.
            ChangeOnServer(turn =>
            {
                // The quest is placed directly in the account, so the client needs the refresh to
                // know about it.
                turn.Account.QuestDay.Quests = [new() { Id = "x", QuestId = "daily_gear" }];
                turn.Refresh(RemoteEventName.daily_quests);
            });
            var offer = FailWithOffer();
            // The gems are counted before the answer. The price below is 0 for a declined offer,
            // so one formula covers both cases.
            long gems = CountOwned("hard");
            Assert.True(offer.IsMerge);
            Assert.Equal(Rarity.Uncommon, offer.SuggestedItemRarity);
            Assert.Equal(Rarity.Rare, offer.ImprovedItemRarity);

            long price = isAccepted ? offer.MainPrice.ItemCount : 0;
            AnswerOffer(offer, isAccepted);
            AssertOutcome();
            // Saving the merge counts as getting new gear, while the axe that is left after a
            // failure does not.
            Assert.Equal(isAccepted ? 1 : 0, QueryServer(turn => turn.Account.QuestDay.Quests[0].Count));
            Assert.Empty(_pair.GetService<OfferStorage>().ActiveOffer);

            // A second answer changes nothing.
            AnswerOffer(offer, isAccepted: true);
            AssertOutcome();

            void AssertOutcome()
            {
                Assert.Equal(1, CountOwned(Axe));
                Assert.Equal(1, CountOwned(keptAxe));
                Assert.Equal(gems - price, CountOwned("hard"));
            }
        });

    [Theory]
    [InlineData("error_no_money"), InlineData("error_offer_gone")]
    public void An_offer_cannot_be_accepted_without_money_or_after_it_expires(string refusal) =>
        Middle.Run(() =>
        {
            ExpectRefusal(refusal);
            var offer = FailWithOffer();
            // One gem less than the price is the closest case that must be refused. In the other
            // case he has the money, but the offer ended ten seconds ago.
            if (refusal == "error_no_money")
                SetMaterial("hard", offer.MainPrice.ItemCount - 1);
            else
                Wait(offer.SecondsToEnd + 10);

            AnswerOffer(offer, isAccepted: true);
            // AnswerOffer has marked the offer as accepted before sending it, so the refusal has
            // to take this back.
            Assert.False(offer.IsAccepted);
            Assert.Equal(1, CountOwned(Axe));
            Assert.Equal(1, CountOwned(Uncommon));
        });

    [Fact]
    public void An_offer_after_a_craft_is_queued_only_once() =>
        Middle.Run(() =>
        {
            SetNextOutcomes(false, false, true); // No luck with the craft, but an offer to improve its result.
            string sword = CraftAndCollect("make_sword_1")[0].Id;
            // The offer is already waiting after the collection. Adding the offers to the queue
            // once more must not create a second entry.
            _pair.GetService<OfferController>().AddOfferToRewardModel();

            Assert.Equal([sword], Offer.ItemId);
            Assert.Single(_pair.GetService<RewardModel>().Waiting.OfType<CraftOfferRewardData>());
        });

    [Fact]
    public void An_offer_left_for_the_shop_returns_only_once() =>
        Middle.Run(() =>
        {
            const string recipe = "make_sword_1";
            FillSlots(slots: 2, recipe);
            // The last slot decides how long to wait, so that both crafts are ready to be
            // collected.
            Wait(Storage.AllActiveCrafts[^1].ElapsedSeconds);
            CollectWithOffer();
            Game.WaitForIdle().Tap("shop").WaitForIdle();

            // Before the player returns to the town, another craft leads to an offer.
            CollectWithOffer();
            // Both offers are stored, but the queue below holds only one entry for them. A second
            // entry would show the popup again after the player has finished with it.
            Assert.Equal(2, _pair.GetService<OfferStorage>().ActiveOffer.Count);
            Game.GoBack().WaitForIdle().ExpectVisible("accept");
            Assert.Single(_pair.GetService<RewardModel>().Waiting.OfType<CraftOfferRewardData>());

            void CollectWithOffer()
            {
                SetNextOutcomes(false, false, true);
                // The first slot is right both times, because collecting a craft removes it and
                // the next one moves up.
                Controller.TakeItem(Storage.AllActiveCrafts[0].CraftUid, false, callback: null, false);
                _pair.Step(5);
            }
        });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void An_offer_survives_a_lost_connection_unless_already_answered(bool hasArrived) =>
        Middle.Run(() =>
        {
            long price = FailWithOffer().MainPrice.ItemCount;
            long gems = CountOwned("hard");
            // The tap does not wait for the answer, so the connection can still be cut at a chosen
            // moment.
            Game.WaitForIdle().Tap("accept").TapWithoutWaiting("Spend");
            // Once the request is in the log, the server gets the acceptance and only its answer
            // is lost. Without this wait, the connection breaks before the request is sent.
            if (hasArrived)
                _pair.WaitUntil(
                    () => _pair.Log.Exists(line => line.Contains("Send craft_accept_offer")),
                    "the request"
                );
            LoseConnection(framesUntilLost: 0);
            Game.Wait(2).WaitForIdle();
            // If the request never left, the offer must still be open and can be accepted again.
            // If it did, the purchase has to appear after the reconnection without another tap.
            if (!hasArrived)
                Game.Tap("accept").Tap("Spend").Wait(2);

            Assert.Equal(1, CountOwned(Axe));
            Assert.Equal(1, CountOwned(Rare));
            // The price is paid exactly once in both cases, even though the second one needs two
            // attempts.
            Assert.Equal(gems - price, CountOwned("hard"));
            Assert.Empty(_pair.GetService<RewardModel>().Waiting.OfType<CraftOfferRewardData>());
        });

    [Theory]
    [InlineData(false), InlineData(true)]
    public void An_offer_closes_when_it_expires(bool isAskedAboutGems) =>
        Middle.Run(() =>
        {
            var offer = FailWithOffer();
            // Going back leaves the offer open, so only its end can close it.
            Game.WaitForIdle().GoBack().ExpectVisible("accept");
            // In this case the question about gems lies on top of the offer when the time runs
            // out, and it must not keep the offer alive.
            if (isAskedAboutGems)
                Game.Tap("accept").ExpectVisible("Spend");
            Game.Wait(offer.SecondsToEnd + 2).WaitForIdle();
            Assert.Empty(_pair.GetService<RewardModel>().Waiting.OfType<CraftOfferRewardData>());
            Assert.Equal(1, CountOwned(Uncommon));
        });

    [Fact]
    public void An_offer_that_expired_unseen_is_not_shown() =>
        Middle.Run(() =>
        {
            // Nothing is shown until the offer has expired. Then only the failure is.
            var rewards = _pair.GetService<RewardModel>();
            // The pause must come before the merge fails. Otherwise the popup of the offer could
            // open at once, and the offer would not expire unseen.
            rewards.TryPauseQueue();
            Game.Wait(FailWithOffer().SecondsToEnd + 1);
            rewards.TryContinueQueue();
            Game.Wait(0.5).ExpectVisible("merge.failed".Translate());
            Assert.Empty(rewards.Waiting);
        });

    [Theory]
    [
        InlineData(false, true, "merge"),
        InlineData(false, false, "merge"),
        InlineData(true, true, "boost_merge"),
        InlineData(true, false, "boost_merge")
    ]
    public void Analytics_report_a_merge_with_its_result_and_not_as_a_craft(
        bool isHurried,
        bool isLucky,
        string name
    ) =>
        Middle.Run(() =>
        {
            var merge = Prepare();
            merge.SetCatalyst(merge.AvailableCatalysts[0]);
            Start(merge);
            SetNextOutcomes(isLucky);
            // The recorder starts after the merge has begun, so it holds only the calls made by
            // finishing it.
            using var services = new ServiceRecorder().Start();
            if (isHurried)
                Controller.SpeedUpItem(OnlySlot.CraftUid, callback: null, ignoreFullInventory: false);
            else
            {
                Wait(OnlySlot.ElapsedSeconds);
                CollectCraft();
            }
            _pair.Step(5);

            // The space after the name matters: it keeps events whose names merely begin the same
            // way from matching.
            string analyticsCall = Assert.Single(services.Calls, call => call.StartsWith($"analytics {name} "));
            Assert.All(
                [
                    $"\"{(isLucky ? Rare : Uncommon)}_2\"",
                    $"\"is_success\":{(isLucky ? "true" : "false")}",
                    "\"catalyst\":\"catalyst_01\"",
                ],
                part => Assert.Contains(part, analyticsCall)
            );
            Assert.DoesNotContain(
                services.Calls,
                call => call.StartsWith("analytics craft ") || call.StartsWith("analytics boost_craft ")
            );
        });

    [Fact]
    public void A_recipe_unlocked_by_a_merge_is_available_for_planning_at_once() =>
        Middle.Run(
            () =>
            {
                // The merge brings the master to level 2, which unlocks the recipe for ingots.
                SetMaterial("ingot", 0);
                // The master may already have experience, which is subtracted here. If a level
                // needs 100 and he has 30, he gets 69, and the merge brings the last point.
                ChangeOnServer(turn =>
                    turn.TrainMaster(
                        "house_forge",
                        turn.Config.GetBuildingMaster("house_forge", 1).LevelUpExp
                            - 1
                            - turn.Account.FindMaster("house_forge").Exp
                    )
                );
                Start(Prepare());
                Wait(OnlySlot.ElapsedSeconds);
                // The merge is over, but its experience is only given on collection. Until then,
                // the ingots for the sword are missing and their recipe is locked.
                Assert.True(GetCraftInfo("make_sword_1").IsNeedShowRecipeAttention);
                CollectCraft();
                // Collecting must update the plan by itself, with no refresh or visit to a screen
                // in between.
                Assert.False(GetCraftInfo("make_sword_1").IsNeedShowRecipeAttention);
            },
            config =>
                config
                    .CraftRecipes.FindAll(recipe => recipe.TemplateId == "make_ingot")
                    .ForEach(recipe => recipe.UsageRequirements = [ItemType.BUILD_MASTER.Of("house_forge", 2)])
        );

    [Fact]
    public void A_merge_improved_by_a_modifier_shows_a_side_notification() =>
        Middle.Run(
            () =>
            {
                ChangeOnServer(turn =>
                    turn.Grant(ItemType.MODIFIER.Of("raise"), ItemType.ITEM.Of("wpn_sword_warrior_02_uncommon", 2))
                );
                // These pieces are swords, so the process is created directly. Prepare would
                // replace the player's axes.
                Start(CreateProcess("merge_wpn_sword_warrior_02_rare"));
                Wait(OnlySlot.ElapsedSeconds + 2);
                SetNextOutcomes(true, true); // The merge succeeds, and so does the modifier.
                Game.Tap("Collect").ExpectVisible("side_notifications.investment_effect_applied".Translate());
                // The recipe promises a rare sword. The modifier raises it by one rarity, so an
                // epic one arrives.
                Assert.Equal(1, CountOwned("wpn_sword_warrior_02_epic"));
            },
            config =>
                config.ModifierTemplates.Add(
                    new()
                    {
                        Id = "raise",
                        TargetType = ModifierTargetType.merge_rarity_upgrade,
                        TargetId = "house_forge",
                        MathType = ModifierMathType.ADDITIVE,
                        MathValue = 10,
                    }
                )
        );

    /// <summary>Merges two uncommon axes. The merge fails, but the player can pay to save it.</summary>
    OfferItem FailWithOffer()
    {
        Start(Prepare());
        Wait(OnlySlot.ElapsedSeconds);
        // The outcomes are set last, right before the collection that draws them.
        SetNextOutcomes(false, true); // The merge, and the offer.
        CollectCraft();
        // The failure and its offer need more steps to reach the client than a simple answer.
        // Reading Offer too early would fail.
        _pair.Step(90);
        return Offer;
    }

    void AnswerOffer(OfferItem offer, bool isAccepted)
    {
        // The answer is first noted on the offer itself, and CompleteOffer then sends what is
        // noted, so the order matters. No popup is involved, which allows answering the same offer
        // twice.
        offer.CloseOffer(isAccepted);
        _pair.GetService<OfferController>().CompleteOffer(offer, null);
        _pair.Step(5);
    }

    /// <summary>Selects the merge of two uncommon axes. The player has no others.</summary>
    MergeProcess Prepare()
    {
        // Axes from the saved session would disturb the counts, so the player keeps exactly the
        // two that are granted here.
        RemoveGear(Axe);
        ChangeOnServer(turn => turn.Grant(ItemType.ITEM.Of(Uncommon, 2)));
        return CreateProcess("merge_" + Rare);
    }

    MergeProcess CreateProcess(string recipe)
    {
        var merge = _pair.GetService<MergeProcess.Factory>().Create();
        // The process needs its recipe before catalysts can be chosen or chances read, as both
        // depend on it.
        merge.SetCraftItem(Storage.GetRecipeData(recipe));
        return merge;
    }

    void Start(MergeProcess merge)
    {
        Controller.StartMergeProcess(merge, null);
        // The request is only sent by the call above. These steps give the server's answer time to
        // arrive, so that callers can use the slot at once.
        _pair.Step(5);
    }
}
