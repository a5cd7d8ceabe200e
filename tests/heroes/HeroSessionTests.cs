/*
 * Plays the hero, gear, look and level-up screens by tapping controls found by text or object
 * name, then checks what is visible and what the client's storages hold. Each test hands a lambda
 * to a PlaySession, which supplies the Driver, and New, Middle or Late choose the starting state.
 * Where a scenario needs special resources, RunTurn first changes the account, and Refresh names
 * the kinds of data that changed. The taps in a test form a chain: each one opens the screen on
 * which the next control is looked up, so steps cannot be reordered. Two tests near the end cover
 * the storage room offer instead of heroes.
 */
namespace Korvo.Tests.Heroes;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Game.Skins;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// xunit runs the tests of one collection one after another, so no two of these tests drive the
/// client at the same time.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HeroSessionTests
{
    /// <summary>
    /// These are tap targets, and the number names a place on the screen rather than a kind of
    /// item: "GearSlot #6" is the ring for a hero, but the tool for a worker in
    /// A_worker_can_equip_a_tool.
    /// </summary>
    const string Body = "GearSlot #2";
    const string Weapon = "GearSlot #3";
    const string Shield = "GearSlot #4";
    const string Amulet = "GearSlot #5";
    const string Ring = "GearSlot #6";

    /// <summary>
    /// Returns the unit held by the client's UnitStorage. Inside RunTurn, turn.GetHero is used
    /// instead to change the account, so assertions on this unit show what has reached the client.
    /// </summary>
    static PlayerUnit GetHero(Driver game, string id) => game.GetService<UnitStorage>().GetBattleUnit(id);

    [Fact]
    public void An_invited_hero_is_revealed_and_can_then_be_opened() =>
        PlaySession.Middle.Run(game =>
        {
            var pip = GetHero(game, "hero_12");
            game.Tap("Heroes").CheckScreen("Barracks").TapWithoutWaiting("Invite");
            // Waits for the answer itself, because the next assertion needs the moment in between:
            // the hero has really joined, but IsAvailable is still false until the reveal.
            game.Pair.WaitUntil(pip.GetRealAvailableStatus, "Pip's answer");
            Assert.False(pip.IsAvailable);
            game.Wait(1.5).Tap("Pip").ExpectVisible("Lucky Throw");
            Assert.True(pip.IsHeroViewed);
        });

    [Fact]
    public void Missing_coins_for_a_level_or_a_star_lead_to_the_shop() =>
        PlaySession.Late.Run(game =>
        {
            // Pays exactly the amount the account holds, which leaves zero coins, so the price of
            // the next level cannot be met.
            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft")))).WaitForIdle();
            // The first GoBack leaves the shop and must return to the popup that led there; the
            // second closes that popup.
            game.Tap("Heroes")
                .Tap("Odile")
                .Tap("Level up")
                .Tap("shop")
                .ExpectVisible("Shop")
                .GoBack()
                .ExpectVisible("Not enough coins")
                .GoBack();

            game.RunTurn(turn =>
                {
                    var hero = turn.GetHero("hero_6");
                    // At the maximum level the hero's screen has to offer "Add a star", which the
                    // next tap needs. The level is written directly, so UpdateHeroStats has to
                    // follow before the refresh.
                    hero.Level = hero.MaxLevel;
                    turn.UpdateHeroStats(hero);
                    turn.Refresh(RemoteEventName.player);
                })
                .WaitForIdle();
            game.Tap("Add a star").CheckScreen("Star too dear");
            // Only the first two stars unlock a slot, and this is a later one.
            Assert.Empty(Screen.FindObjects("It also unlocks the ring slot."));
            game.Tap("Something is missing").CheckScreen("How to get what is missing");
            // The message refers to the price in the popup.
            var message = Screen.GetVisibleRect(DialogWindow.Instance.Object.FindDescendant("panel"));
            // Taking the first match also makes the test fail if no price is shown at all.
            var price = Screen.GetVisibleRect(Screen.FindObjects("PricePart")[0]);
            Assert.False(message.Overlaps(price));
            game.Tap("To the shop").ExpectVisible("Shop");
        });

    [Fact]
    public void An_unaffordable_pattern_leads_to_the_gem_shop() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn =>
            {
                // Without any shield pattern in the inventory, the chosen pattern has to be
                // bought, and with both currencies at zero it cannot be.
                turn.Account.Inventory.RemoveAll(item => item.Types == ItemType.SHIELD_PATTERN);
                foreach (string money in new[] { "soft", "hard" })
                    turn.Pay(ItemType.COIN.Of(money, turn.Account.CountItems(money)));
                turn.Refresh(RemoteEventName.player);
            });
            game.Tap("Heroes").Tap("Hloin").Tap(Shield).Tap("Look").Scroll("DyeChoice", 40).Tap("PatternChoice #1");
            game.Tap("To the shop").ExpectVisible("Shop");
            // Missing coins open a screen with the text "Shop" as well, so only the selected
            // category proves that the player was led to the gems.
            Assert.Equal(UIConst.SHOP_CATEGORY_RUBIES_ID, game.GetService<ShopStorage>().SelectedMainCategory.Id);
        });

    [Fact]
    public void Materials_missing_for_a_star_lead_to_crafting_and_back() =>
        PlaySession.Middle.Run(game =>
        {
            game.RunTurn(turn =>
                {
                    var hero = turn.GetHero("hero_5");
                    // The order matters: the star is reset and the stats are updated before
                    // MaxLevel is read, so the level comes from the maximum that applies without a
                    // star. The second update then takes in the new level.
                    hero.Star = 0;
                    turn.UpdateHeroStats(hero);
                    hero.Level = hero.MaxLevel;
                    turn.UpdateHeroStats(hero);
                    // Coins are granted and all ingots are paid out, so what is missing is a
                    // material. That is why the popup offers crafting here and not the shop.
                    turn.Grant(ItemType.COIN.Of("soft", 1000));
                    turn.Pay(ItemType.COIN.Of("ingot", turn.Account.CountItems("ingot")));
                    // With the limit equal to the hero's level, the levels that the star adds stay
                    // out of reach for now, which brings up the sentence about the barracks. The
                    // limit has its own event, so both are named in the refresh.
                    turn.Account.Limits.HeroMaxLevelLimit = hero.Level;
                    turn.Refresh(RemoteEventName.player, RemoteEventName.player_limit);
                })
                .WaitForIdle();
            game.Tap("Heroes").Tap("Conrad").Tap("Add a star");
            game.ExpectVisible("It also unlocks the amulet slot.")
                .ExpectVisible("You can use the new levels once your barracks reach level 3.")
                .CheckScreen("Star that opens no level yet");
            game.Tap("Craft what's missing").WaitForIdle();
            // Crafting has to open on top of the star popup, since a single GoBack must lead to
            // "Add a star" again.
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            game.ExpectVisible("Iron ingot").GoBack().ExpectVisible("Add a star");
        });

    [Fact]
    public void An_empty_slot_leads_to_a_recipe_for_it() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // "Craft" leaves the chosen recipe in the cache, where the test reads it to learn what
            // was suggested.
            game.Tap("Heroes").Tap("Gwyneth").Tap(Shield).Tap("Craft").WaitForIdle();
            var recipe = game.GetService<CacheDataController>()
                .GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME);
            // IsType demands exactly ItemArtifact and returns the cast result. Its slot has to be
            // the off hand, the one tapped as Shield.
            Assert.Equal(ArtifactSlot.OFF_HAND, Assert.IsType<ItemArtifact>(recipe.MainItemResult).Config.Slot);
        });

    [Fact]
    public void An_empty_slot_leads_to_an_uncollected_reward_for_it() =>
        PlaySession.New.Run(game =>
        {
            game.RunTurn(turn =>
                {
                    // The first star unlocks the amulet slot, as the star popup says in the test
                    // above. Without it the slot would be locked and could not lead to a reward.
                    turn.GetHero("hero_1").Star = 1;
                    turn.UpdateHeroStats(turn.GetHero("hero_1"));
                    turn.Account.StoryQuests.Add(
                        new()
                        {
                            Id = "x",
                            QuestId = "quest_first_star",
                            Status = QuestStatus.Completed,
                        }
                    );
                    turn.Refresh(RemoteEventName.quest_list);
                })
                .WaitForIdle();
            game.Tap("Heroes").Tap("Gwyneth").Tap(Amulet).CheckScreen("Reward for an empty slot");
            // The first "Collect" only leads to the story screen; the second one there takes the
            // reward.
            game.Tap("Collect").ExpectVisible("Story").Tap("Collect").Wait(3);
            // The same slot now has to list gear, which shows that the reward was meant for it.
            game.GoBack().Tap(Amulet).ExpectVisible("ShelfGear");
        });

    [Fact]
    public void The_gear_list_stays_visible_after_rotating_the_window() =>
        PlaySession.Middle.Run(game =>
        {
            game.Tap("Heroes").Tap("Conrad").Tap(Weapon).ExpectVisible("shelf");
            // Portrait comes first and landscape second, so the list also has to survive the turn
            // from one to the other.
            foreach (var (width, height) in new[] { (720, 1280), (1280, 720) })
                game.Resize(width, height).WaitForIdle().ExpectVisible("shelf");
        });

    [Fact]
    public void An_item_selected_on_another_screen_is_not_tried_on() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn => turn.Grant(ItemType.BASE_ITEM.Of("wpn_staff_mage_01"))).WaitForIdle();
            var staff = game.GetService<Korvo.Game.ProfileWindow.ArtifactsStorage>()
                .AllItems.Values.OfType<ItemArtifact>()
                .First(item => item.BaseId == "wpn_staff_mage_01");
            // Fills the cache entry that the gear list uses for the tapped item, as if the staff
            // had been selected on another screen.
            game.GetService<CacheDataController>().AddCacheData(UIConst.NEW_SELECTED_ITEM_CACHE_NAME, staff);
            // Trying on the staff would turn Conrad into a mage, as the next test shows, so
            // "Warrior" means that the cached item was left alone.
            game.Tap("Heroes").Tap("Conrad").ExpectVisible("Warrior");
            Assert.False(GetHero(game, "hero_5").IsPowerChanged);
        });

    [Fact]
    public void An_item_can_be_tried_on_equipped_and_removed() =>
        PlaySession.Middle.Run(game =>
        {
            // Grant returns the new items, and the Id of the first one leads to the stored item
            // that receives the rune. The rune's icon then serves as the tap target that picks
            // this staff from the shelf.
            game.RunTurn(turn =>
                turn.Account.GetItem(turn.Grant(ItemType.BASE_ITEM.Of("wpn_staff_mage_01"))[0].Id).Customization.Rune =
                    ItemType.RUNE.Of("rune_frost_1")
            );
            var conrad = GetHero(game, "hero_5");
            // Kept as a string to compare with later: it must differ while the staff is tried on
            // and be equal again after "Cancel".
            string before = conrad.HeroVisual;
            game.Tap("Heroes")
                .Tap("Conrad")
                .ExpectVisible("Warrior")
                .ExpectVisible("No order")
                .Tap(Weapon)
                .Tap("shelf/icon_rune_frost_1")
                .Wait(1);
            // Trying on replaces the class and the order seen before the tap, "Warrior" and "No
            // order", although nothing has been equipped yet.
            game.ExpectVisible("Mage")
                .ExpectVisible("Order of the Frost")
                .ExpectVisible("Icicle")
                .ExpectVisible("wrongArmour")
                .CheckScreen("Hero trying on");
            Assert.NotEqual(before, conrad.HeroVisual);

            // A second tap on the item stops trying it on.
            game.Tap("shelf/icon_rune_frost_1")
                .ExpectVisible("Warrior")
                .ExpectVisible("profile.tap_to_try".Translate())
                .Tap("shelf/icon_rune_frost_1")
                .ExpectVisible("Mage");
            game.Tap("Cancel").ExpectVisible("Warrior").ExpectVisible("No order");
            Assert.Equal(before, conrad.HeroVisual);
            Assert.False(conrad.IsPowerChanged);

            // This time the item is equipped, so the Original properties must report the staff and
            // its faction, too.
            game.Tap(Weapon).Tap("shelf/icon_rune_frost_1").Tap("Equip").ExpectVisible("Mage");
            Assert.Equal(ArtifactType.Wpn_Staff, conrad.OriginalWeaponType);
            Assert.Equal(FactionType.Faction_B, conrad.OriginalFaction);
            // Removing the weapon must leave the hero unarmed. The tap on the amulet slot in the
            // same chain checks that a locked slot says so.
            game.Tap(Weapon).Tap("Remove").Tap("GearSlot #5").ExpectVisible("Locked");
            Assert.Equal(ArtifactType.Unarmed, conrad.WeaponType);
        });

    [Fact]
    public void Gear_of_another_class_is_marked_only_while_a_hero_is_selected() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Tap("Heroes").Tap("Hloin").Tap(Weapon);
            Assert.Empty(Screen.FindObjects("unfit"));
            game.Tap(Ring);
            // Some rings must be marked, but not all of them: with five pieces on the shelf, one
            // to four marks pass. Zero would mean no marking, and five would mean that the hero's
            // class is ignored.
            Assert.InRange(Screen.FindObjects("unfit").Length, 1, Screen.FindObjects("ShelfGear").Length - 1);

            // Takes away the selected hero and has each piece evaluate its data again. With no
            // class to compare with, the marks must disappear.
            game.GetService<CacheDataController>().AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, null);
            foreach (var piece in Screen.FindObjects("ShelfGear"))
                piece.GetComponent<SubDataViewModel>().ExecuteUpdate();
            Assert.Empty(Screen.FindObjects("unfit"));
        });

    [Fact]
    public void A_late_reply_to_an_earlier_try_on_is_ignored() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Tap("Heroes").Tap("Hloin").Tap(Weapon);
            // Both taps come before the server can reply.
            var items = game.Inventory.GetArtifactsBySlot;
            // items[0] is selected last, so its result has to stand. A reply for items[1] that
            // still took effect would leave the hero with a temporary role.
            foreach (var item in new[] { items[1], items[0] })
            {
                // The message carries only the name of the event, so the item must be in the cache
                // before the message is raised.
                game.GetService<CacheDataController>().AddCacheData(UIConst.NEW_SELECTED_ITEM_CACHE_NAME, item);
                game.GetService<UIMessenger>().RaiseEvent(new UIMessage(UIEvents.UIEventsName.PROFILE_SELECT_ARTIFACT));
            }
            game.WaitForIdle();
            Assert.False(GetHero(game, "hero_3").IsTempRoleUsed);
        });

    [Fact]
    public void The_arrows_cycle_through_joined_heroes_without_an_empty_frame() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.Tap("Heroes").Tap("Gwyneth").Wait(1);
            var place = SceneObject.Find("HeroPlace");
            // Starting from hero_1, "next" gives hero_2, "previous" returns to hero_1, and another
            // "previous" wraps around to hero_5.
            foreach (var (arrow, hero) in new[] { ("next", "hero_2"), ("previous", "hero_1"), ("previous", "hero_5") })
            {
                game.TapWithoutWaiting(arrow);
                // The step is part of the loop's increment, so the first check comes right after
                // the tap, before any frame has passed. Renderers on another layer or at a height
                // of -500 or less do not count as a visible hero.
                for (int frame = 0; frame < 30; frame++, game.Pair.Step())
                    Assert.Contains(
                        place.GetComponentsInChildren<Renderer>(),
                        part => part.Object.Layer == place.Layer && part.Transform.Position.Y > -500
                    );
                Assert.Equal(
                    hero,
                    game.GetService<CacheDataController>().GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME).Id
                );
            }
        });

    [Fact]
    public void A_hero_can_gain_single_levels_many_levels_stars_and_rarity() =>
        PlaySession.Middle.Run(game =>
        {
            game.RunTurn(turn =>
            {
                turn.GrantBeyondLimits(
                    ItemType.COIN.Of("soft", 50_000),
                    ItemType.COIN.Of("leather", 10),
                    ItemType.TOKEN_RARITY.Of("hero_5", 10)
                );
                // Starting from one star makes the star bought below the second one, which unlocks
                // the ring slot.
                turn.GetHero("hero_5").Star = 1;
                turn.UpdateHeroStats(turn.GetHero("hero_5"));
            });
            var conrad = GetHero(game, "hero_5");
            long coins = game.GetCurrencyAmount("soft");
            // Opens the panel for Selwyn and moves on to Conrad inside it, so the levels below
            // must go to the hero now shown and not to the one the panel was opened for.
            game.Tap("Heroes").Tap("Selwyn").Tap("Level up").Tap("next hero").Wait(1).ExpectVisible("Conrad");
            // The two taps follow each other without a pause and must buy one level only: Conrad
            // is at level 3, and just the price in the row of level 2 is gone.
            game.TapWithoutWaiting("Up one level").TapWithoutWaiting("Up one level").Wait(1);
            Assert.Equal(3, conrad.Level);
            Assert.Equal(
                coins - BuiltContent.Game.Tables.HeroLevels.Find(x => x.Level == 2).Price.Value,
                game.GetCurrencyAmount("soft")
            );

            var finger = Driver.GetScreenPoint("Up one level");
            // With a pause after each tap both count, which takes Conrad from level 3 to 5. "To
            // level 8" then buys the remaining three at once.
            for (int i = 0; i < 2; i++)
                game.Tap("Up one level").Wait(1);
            Assert.Equal(finger, Driver.GetScreenPoint("Up one level")); // The button for several levels must not move there.
            game.CheckScreen("Hero level up")
                .Tap("To level 8")
                .Wait(1.5)
                .Tap("Continue")
                .Tap("Add a star")
                .Tap("Buy the star");
            // The star must not reset the level: it stays at 8 while the stars go from 1 to 2.
            Assert.Equal(8, conrad.Level);
            Assert.Equal(2, conrad.StarsCount);
            Assert.False(conrad.IsPowerChanged);
            Assert.True(conrad.ArtifactSlots[ArtifactSlot.RING].IsAvailable);

            // Promoting uses the rarity tokens of hero_5 granted at the start.
            game.Tap("Promote").Tap("raise").Wait(1).GoBack();
            Assert.Equal(Rarity.Uncommon, conrad.Rarity);
        });

    [Fact]
    public void A_hero_who_is_still_sliding_in_stays_selected_when_the_player_goes_back() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.Tap("Heroes").Tap("Selwyn").Tap("Level up").Wait(1);
            // "back" is tapped while the next hero is still arriving. The selection must already
            // be Conrad, hero_5, and must not fall back to Selwyn.
            game.TapWithoutWaiting("next hero").TapWithoutWaiting("back").Wait(2);
            Assert.Equal(
                "hero_5",
                game.GetService<CacheDataController>().GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME).Id
            );
        });

    [Fact]
    public void The_level_panel_returns_after_a_refused_last_level() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The refusal is part of the scenario, so its error has to be allowed before the tap
            // that causes it.
            game.AllowErrors("error_hero_level_limit");
            // The limit is lowered only after the panel is open, and without a Refresh. The panel
            // therefore still offers the level, and the refusal comes as the reply to the tap.
            game.Tap("Heroes").Tap("Hloin").Tap("Level up").RunTurn(turn => turn.Account.Limits.HeroMaxLevelLimit = 4);
            game.Tap("Up one level").Wait(1.5).Tap("OK").ExpectVisible("Up one level");
            // "Continue" belongs to the display of a level-up that succeeded, which must not
            // appear here.
            Assert.DoesNotContain("Continue", Screen.Texts);
        });

    [Fact]
    public void Looks_can_be_applied_to_an_item_and_removed() =>
        PlaySession.Late.Run(game =>
        {
            var hloin = GetHero(game, "hero_3");
            string plain = hloin.Visual;
            // Choosing a dye changes the hero's look at once as a preview. Going back without
            // "Apply" has to restore the plain look.
            game.Tap("Heroes").Tap("Hloin").Tap(Shield).Tap("Look").Tap("DyeChoice");
            Assert.NotEqual(plain, hloin.Visual);
            game.GoBack();
            Assert.Equal(plain, hloin.Visual);

            game.Tap(Shield)
                .Tap("Look")
                .Tap("TransmogChoice")
                .Tap("DyeChoice")
                .Tap("PatternChoice")
                .CheckScreen("Hero looks");
            var previewed = hloin.Visual;
            // The donor is taken while it is still selected, and its count is read before "Apply",
            // because applying a transmog uses up one piece.
            var donor = game.GetService<SkinStorage>().SelectedTransmog;
            long donors = donor.ItemCount;
            game.Tap("Apply").Tap("Yes");
            Assert.Equal("ProfileScreenView", Screen.CurrentNode);
            Assert.Equal(donors - 1, donor.ItemCount);
            Assert.Equal(previewed, hloin.Visual);

            // Taking the look off goes through the same confirmation. The box ticked here switches
            // that question off for the steps that follow.
            game.Tap(Shield)
                .Tap("Look")
                .Tap("NoTransmog")
                .Tap("NoDye")
                .Tap("NoPattern")
                .Tap("Apply")
                .Tap("Don't ask again for 24 hours")
                .Tap("Yes");
            Assert.Equal(plain, hloin.Visual);

            // No "Yes" follows "Apply" from here on, since the question was switched off above. A
            // tap on it would find nothing.
            game.Tap(Body)
                .Tap("chr_body_heavy_02")
                .Tap("Equip")
                .Tap(Body)
                .Tap("Look")
                .Tap("Trimmings")
                .Tap("SkinChoice")
                .Tap("Apply");
            Assert.True(hloin.ItemBody.IsHaveSkins);
            game.Tap(Body).Tap("Look").Tap("Standard look").Tap("Take it all off");
            Assert.False(hloin.ItemBody.IsHaveVisualCustomization);
        });

    [Fact]
    public void An_unconfirmed_look_change_is_discarded() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Tap("Heroes")
                .Tap("Hloin")
                .Tap(Shield)
                .Tap("Look")
                .Tap("DyeChoice")
                .Tap("Apply")
                .Tap("Cancel")
                .GoBack();
            // The dye was chosen for the shield and then cancelled. A confirmation that arrives
            // while the weapon's looks are open must not apply that leftover choice to the shield.
            game.Tap(Weapon).Tap("Look").SendUiMessage(UIEvents.UIEventsName.RESET_TO_STANDARD_CONFIRM);
            Assert.False(GetHero(game, "hero_3").ItemOffHand.IsHaveVisualCustomization);
        });

    [Fact]
    public void A_worker_can_equip_a_tool() =>
        PlaySession.Late.Run(game =>
        {
            var worker = game.GetService<UnitStorage>().GetWorker("worker_1");
            // The worker's figure depends on the tool, so the model name is kept to show that
            // equipping changes it.
            string figure = worker.AvatarData.ModelName;
            game.Tap("Town hall")
                .Tap("Workers")
                .Tap("face_worker_1")
                .Tap("Tools")
                .Tap("GearSlot #6")
                .Tap("ShelfGear")
                .ExpectVisible("+60")
                .Tap("Equip")
                .CheckScreen("Worker with a tool");
            Assert.NotEqual(figure, worker.AvatarData.ModelName);
            game.Tap("GearSlot #6").Tap("Remove");
            Assert.Null(worker.ItemBySlot(ArtifactSlot.Smith_Tool));
        });

    [Fact]
    public void Without_a_product_for_storage_room_no_earlier_offer_is_sold_instead() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Opening the popup once while the shop still has products could leave an offer in the
            // cache. After the shop is emptied, opening it again has to clear that entry.
            game.SendUiMessage(AddSlotPopupView.OpenMessage).GoBack().ShowEmptyShop().Tap("Storage").Tap("more room");
            Assert.Null(
                game.GetService<CacheDataController>()
                    .GetData<BasePurchaseItem>(UIConst.SELECTED_PURCHASE_ITEM_CACHE_NAME)
            );
            // Sends the confirmation directly, without a product to confirm. The player must get a
            // message to dismiss and end up in the inventory.
            game.SendUiMessage(UIEvents.UIEventsName.CONFIRM_PURCHASE_BUILDING_BOOST).Tap("OK");
            Assert.Equal("InventoryScreenNode", Screen.CurrentNode);
            game.RunTurn(turn => turn.Refresh(RemoteEventName.premium_store));
        });

    [Fact]
    public void Buying_storage_room_needs_confirmation() =>
        PlaySession.Late.Run(game =>
        {
            var limits = game.GetService<PlayerLimits>();
            var purse = game.GetService<PlayerCurrencies>();
            // Room and gems are copied as numbers because both services are read again after the
            // purchase. The expected price comes from ShopPrices, so a new price does not break
            // the test.
            long room = limits.InventorySlotsCount;
            long gems = purse.GetCurrencyItem("hard").Count.Value;

            game.Tap("Storage")
                .Tap("more room")
                .CheckScreen("Room on offer")
                .Tap("Buy")
                .Tap("use_ruby_popup_view.spend".Translate());
            Assert.Equal(room + 25, limits.InventorySlotsCount);
            Assert.Equal(gems - Shop.ShopPrices.GetPrice("storage_room_1"), purse.GetCurrencyItem("hard").Count.Value);
            Assert.Equal("InventoryScreenNode", Screen.CurrentNode);
        });
}
