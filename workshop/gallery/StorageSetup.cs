/*
 * Puts the game into the state that a storage or reward window expects. Most helpers follow one
 * pattern: they change the account in a turn or put a value in the UI cache, and then send the
 * message whose window reads it. The driver is returned so that calls can be chained.
 * GrantImprovedItem works inside a turn on the account, while CreateReward only builds containers
 * for display and grants nothing.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Prepares items, chests and rewards for sessions that need a certain window.</summary>
public static class StorageSetup
{
    extension(Driver game)
    {
        // Looks up the storage on each read, so the caller gets the current one.
        public ArtifactsStorage Inventory => game.GetService<Player>().ArtifactsStorage;

        // Windows opened by message take their subject from this cache, so call this before
        // sending the message.
        public Driver SetUiCache(string cacheName, object value)
        {
            game.GetService<CacheDataController>().AddCacheData(cacheName, value);
            return game;
        }

        /// <summary>Opens the popup of an item, like a tap on it in the storage.</summary>
        public Driver OpenItemCard(ItemBase item) =>
            game.SetUiCache(UIConst.SELECTED_ITEM_CACHE_NAME, item)
                .SendUiMessage(
                    item switch
                    {
                        RuneItem => "ShowRuneInfoPopupNode",
                        EnchantmentItem => "ShowEnchantInfoPopupNode",
                        _ => "ShowItemPopupNode",
                    }
                );

        /// <summary>
        /// Gives the player an item with all improvements. Its rarity is that of the id, or else the highest.
        /// </summary>
        public ItemArtifact GiveImprovedItem(string id = "chr_helms_heavy_02")
        {
            // The uid is set inside the turn and read right after it, so the turn must be finished
            // when RunTurn returns. The client's inventory must know the new item by then too.
            string uid = null;
            game.RunTurn(turn => uid = GrantImprovedItem(turn, id));
            return (ItemArtifact)game.Inventory.GetItemByUid(uid);
        }

        // Reuses the craft details in consumption mode. All the given items are listed for
        // confirmation, and the plan is cached before the message that shows it.
        public Driver OpenConsumptionPopup(params ItemArtifact[] gear)
        {
            var plan = game.GetService<CraftDetailedInfo.Factory>().Create();
            plan.SetConsumptionMode();
            plan.ItemsForConfirm.AddRange(gear);
            return game.SetUiCache(UIConst.CRAFT_DETAILS_CACHE_NAME, plan)
                .SendUiMessage("show_artifact_consumption_node");
        }

        /// <summary>Makes the shop look empty until it is opened again.</summary>
        public Driver ShowEmptyShop() =>
            game.RunTurn(turn => turn.Push(RemoteEventName.premium_store, new PersonalStoreContainer()));

        // Unlike ShowReward, this really adds the chest to the account.
        public Driver GiveChest(string id) => game.RunTurn(turn => turn.Grant(ItemType.LOOTBOX.Of(id)));

        /// <summary>Shows a faked reward of this type. The player does not receive it.</summary>
        public Driver ShowReward(RewardsType type)
        {
            // The four purchase types listed share one text. EventPurchase is not among them, so
            // it gets the general text about collected resources.
            string caption = type switch
            {
                RewardsType.GrindProgressUp => "grind.harder_3", // This window expects a key, and translates it.
                RewardsType.Purchase
                or RewardsType.PremiumPurchase
                or RewardsType.OfferPurchase
                or RewardsType.PremiumUpgrade => "shop_screen.successful_purchase".Translate(),
                _ => "reward_popup_view.resources_collected".Translate(),
            };
            // The reward goes to the model that feeds the window, without a turn, so the account
            // does not change.
            game.GetService<RewardModel>().AddRewards(CreateReward(game, type), caption, isNeedCreateFlyItems: true);
            return game.WaitForIdle();
        }
    }

    /// <summary>
    /// Grants a dyed item, and returns its uid. A weapon also has a rune; a helmet has a plume and an enchantment.
    /// </summary>
    /// <param name="id">The id of an item, or the base id that it has in all rarities. Then it has the highest.</param>
    internal static string GrantImprovedItem(Turn turn, string id)
    {
        // A full id matches one template. A base id such as wpn_sword_warrior_02 matches one in
        // each rarity, and the last is taken, which relies on the config listing rarities in
        // rising order. The id must match something, or the next line fails on null.
        var template = turn.Config.ItemArtifacts.FindLast(gear => gear.ID == id || gear.BID == id);
        string uid = turn.Grant(ItemType.ITEM.Of(template.ID))[0].Id;
        var customization = new CustomizationData { Dyes = [new() { DyeTemplate = "dye_sun" }] };
        // The customization is attached first and filled in below, so the item must hold this same
        // object for the rune, plume and enchantment to reach it.
        turn.Account.GetItem(uid).Customization = customization;

        // Items for slots other than the main hand and the head keep only the dye.
        if (template.Slot == ArtifactSlot.MAIN_HAND)
            customization.Rune = ItemType.RUNE.Of("rune_ember_1");
        if (template.Slot == ArtifactSlot.HEAD)
        {
            // The plume is an inventory item of its own, so it is granted first to get a uid.
            var plume = turn.Account.GetItem(turn.Grant(ItemType.SKIN.Of("skin_plume_red"))[0].Id);
            // The status and the entry in Skins belong together: one marks the plume as in use,
            // and the other tells which item wears it.
            plume.Status = ItemStatus.EQUIPPED;
            customization.Skins = [new() { SkinTemplate = plume.TemplateId, SkinUid = plume.Id }];
            customization.Enchantment = CreateEnchantment(turn, "ench_owl");
        }
        return uid;
    }

    /// <summary>
    /// Gives every characteristic of the enchantment its highest possible value, so the result does
    /// not depend on chance.
    /// </summary>
    static EnchantReferenceClientView CreateEnchantment(Turn turn, string id)
    {
        var rolls = turn.Config.GetEnchantmentConfig(id).Characteristics;
        return new()
        {
            Id = id,
            Characteristics =
            [
                .. rolls.Select(roll => new CharacteristicClientView
                {
                    Id = roll.CharacteristicType,
                    Value = roll.MaxValue,
                }),
            ],
        };
    }

    /// <summary>
    /// Builds the container that fits the type from a few shared goods. The ids come from the
    /// config where possible, so that the window finds real names and pictures.
    /// </summary>
    static BaseRewardContainer CreateReward(Driver game, RewardsType type)
    {
        var config = game.GetService<DynamicConfig>();
        // The base id matches several rarities, and the last one listed is used.
        string blade = config.ItemArtifacts.FindLast(gear => gear.BID == "wpn_sword_warrior_04").ID;
        // This is null if no recipe unlocks another. Only the RecipeMastering and
        // NewRecipeSoftTutor cases read it, so the other types would still work.
        var opening = config.CraftRecipes.Find(recipe => recipe.UpgradeData?.Type == RecipeUpgradeType.NewRecipe);
        // The order matters, because entries are picked by index below: goods[1] is the 15 hard
        // coins, and goods[3] is the blade. Add new goods at the end.
        List<InventoryItemDto> goods =
        [
            CreateInventoryRecord(ItemType.COIN, "soft", 4200),
            CreateInventoryRecord(ItemType.COIN, "hard", 15),
            CreateInventoryRecord(ItemType.COIN, "crystal", 3),
            CreateInventoryRecord(ItemType.ITEM, blade, 1),
            CreateInventoryRecord(
                ItemType.MODIFIER,
                config.ModifierTemplates.Find(modifier => modifier.ActionDuration > 0).Id,
                1
            ),
        ];
        // The count is 7 * 1440 = 10080, the number of minutes in a week. The 15 hard coins are
        // added as a second reward.
        List<InventoryItemDto> premium = [CreateInventoryRecord(ItemType.PREMIUM, "premium_time", 7 * 1440), goods[1]];
        // Types without a case of their own get a simple container with all the goods. The craft
        // offer closes 10 seconds after the server's present time, so its window must be shown
        // soon after this call.
        return type switch
        {
            RewardsType.Ladder => new LadderRewardContainer { Reward = goods },
            RewardsType.Purchase => new PurchaseRewardContainer("gems", "gem") { Reward = [goods[1]] },
            RewardsType.PremiumPurchase => new PremiumPurchaseRewardContainer("week", "icon_premium_time", [], premium),
            RewardsType.PremiumUpgrade => new PremiumUpgradeRewardContainer("more", "icon_super_premium_time")
            {
                Reward = premium,
            },
            RewardsType.OfferPurchase => new OfferPurchaseRewardContainer("bundle", "icon_chest_gold", [], goods),
            RewardsType.EventPurchase => new EventPurchaseRewardContainer("gift", "icon_event_bonus")
            {
                Reward = goods,
            },
            RewardsType.RecipeMastering => new RecipeMasteringRewardContainer
            {
                NewCraftId = opening.Id,
                IsMaxMastering = true,
            },
            RewardsType.MasterLevelup => new MasterLevelUpRewardContainer
            {
                BuildingType = HousesConst.FORGE_HOUSE,
                MasterLevel = 3,
            },
            RewardsType.Worker => new WorkerRewardContainer { TemplateId = config.WorkerTemplate[^1].Id },
            RewardsType.CraftRarity => new CraftRarityContainer { ResultItem = goods[3] },
            RewardsType.NewBuilding => new NewBuildingSoftTutorRewardContainer
            {
                NewBuildingId = game.GetService<PlayerHouses>().Forge.ID,
            },
            RewardsType.NewRecipeSoftTutor => new NewRecipeSoftTutorRewardContainer
            {
                NewRecipeId = opening.TemplateId,
            },
            RewardsType.CraftOffer => new CraftOfferRewardContainer(
                new OfferItem(
                    new()
                    {
                        Price = [ItemType.COIN.Of("hard", 25)],
                        ImprovedRewards = [ItemType.ITEM.Of(blade)],
                        CloseTime = (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 10,
                    },
                    game.GetService<ItemFactory>()
                )
            ),
            RewardsType.GrindProgressUp => new GrindProgressUpContainer { Icon = "icon_grind_upgrade_dif_hard" },
            RewardsType.LabyrinthChest => new LabyrinthChestRewardContainer { Reward = goods },
            RewardsType.LabyrinthFinish => new LabyrinthFinishFakeRewardContainer(),
            _ => new SimpleRewardContainer { Reward = goods },
        };
    }

    /// <summary>
    /// The template id also serves as the record's id, which is enough for display but not unique:
    /// two records of one template would share it.
    /// </summary>
    static InventoryItemDto CreateInventoryRecord(ItemType type, string id, long count) =>
        new()
        {
            Id = id,
            Types = type,
            TemplateId = id,
            Count = count,
        };
}
