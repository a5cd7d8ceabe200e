/*
 * Reports what the player does with items, heroes, buildings and quests. Free actions such as
 * crafting or equipping go to Send, in some cases after a short Show record, while boosts and
 * bought slots go through ReportPayment and requests and quests through Report. The values are put
 * into an ordered dictionary together with the balance, whose place depends on the helper that is
 * called. The log record and the event may use different names for the same value, so a change to
 * one does not carry over to the other. The methods keep no state.
 */
namespace Korvo.Logging;

using static LogCategory;

// Events for crafting, the city, heroes and quests.
public static partial class LogExtension
{
    /// <summary>The name of an item's rarity in some events. Existing statistics depend on the misspelling.</summary>
    const string MisspelledRarity = "item_ratity";

    /// <summary>
    /// As in the other events, the instance is never read and only serves as the receiver.
    /// </summary>
    extension(PrecreatedLogs precreatedLogs)
    {
        /// <summary>
        /// In the log, "craft_id" is the recipe. In the event, it is the item, and "receipt_id" is the recipe.
        /// </summary>
        public void SendCraftComplete(string craftId, string item, int masterLevel)
        {
            // For a recipe "r1" that makes the item "i1", the log has "craft_id" = "r1", and the
            // event has "receipt_id" = "r1" and "craft_id" = "i1".
            Show(PLAYER_STATE, "CraftComplete", "craft_id", craftId);
            Send(
                "craft",
                CreateParametersWithBalance(("receipt_id", craftId), ("craft_id", item), ("master_level", masterLevel))
            );
        }

        // Failed merges are reported too, with "is_success" set to false. The log record is the
        // same in both cases, as it has no values. Only the catalyst passes through ToTextOrNone,
        // while the item is used as it is.
        public void SendMergeComplete(string item, int masterLevel, bool success, string catalystTemplateId)
        {
            Show(PLAYER_STATE, "MergeComplete");
            Send(
                "merge",
                CreateParametersWithBalance(
                    ("craft_id", item),
                    ("master_level", masterLevel),
                    ("catalyst", ToTextOrNone(catalystTemplateId)),
                    ("is_success", success)
                )
            );
        }

        // The log shows only that a rarity was raised. The hero and the rarity are in the event.
        public void SendUnitRarityUp(string heroId, string heroRarity)
        {
            Show(PLAYER_STATE, "UnitRarityUp");
            Send("hero_rarity_up", CreateParametersWithBalance(("hero_id", heroId), ("hero_rarity", heroRarity)));
        }

        public void SendUnitLevelUp(string heroId, int heroLevel)
        {
            Show(PLAYER_STATE, "UnitLevelUp");
            Send("hero_level_up", CreateParametersWithBalance(("hero_id", heroId), ("hero_level", heroLevel)));
        }

        // The flags for a reset are separate from the texts, so the event can distinguish the
        // removal of a skin, a color or a transmog from leaving it alone.
        public void SendItemCustomization(
            string itemRarity,
            string itemSlot,
            string skin,
            bool skinReset,
            string color,
            bool colorReset,
            string transmog,
            bool transmogReset
        )
        {
            // After the command, names and values alternate. The log gets only the slot and the
            // rarity, not the chosen looks.
            Show(PLAYER_STATE, "ItemCustomization", "item_slot", itemSlot, "item_rarity", itemRarity);
            Send(
                "item_customization",
                CreateParametersWithBalance(
                    ("item_slot", itemSlot),
                    ("item_rarity", itemRarity),
                    ("skin", ToTextOrNone(skin)),
                    ("skin_reset", skinReset),
                    ("color", ToTextOrNone(color)),
                    ("color_reset", colorReset),
                    ("transmog", ToTextOrNone(transmog)),
                    ("transmog_reset", transmogReset)
                )
            );
        }

        public void SendRuneInsert(string itemRarity, string heroId, string rune, string item)
        {
            // The log uses the correct key "item_rarity", but the event below uses the misspelled
            // one. Searching for one key in both places misses half of the data.
            Show(PLAYER_STATE, "RuneInsert", "item_rarity", itemRarity);
            Send(
                "rune_insert",
                CreateParametersWithBalance(
                    ("hero_id", ToTextOrNone(heroId)),
                    (MisspelledRarity, itemRarity),
                    ("rune", rune),
                    ("item", item)
                )
            );
        }

        // Mirrors the rune event with "enchant" in place of "rune", including the two spellings of
        // the rarity. Change both methods together.
        public void SendEnchantInsert(string itemRarity, string heroId, string enchant, string item)
        {
            Show(PLAYER_STATE, "EnchantInsert", "item_rarity", itemRarity);
            Send(
                "enchant_insert",
                CreateParametersWithBalance(
                    ("hero_id", ToTextOrNone(heroId)),
                    (MisspelledRarity, itemRarity),
                    ("enchant", enchant),
                    ("item", item)
                )
            );
        }

        public void SendScrollUsing(string scrollId, long stack)
        {
            // The log names the scroll "scrollId" and has the stack as text, while the event uses
            // "scroll" and keeps the number. A stack of 3 is "3" in the first and 3 in the second.
            Show(PLAYER_STATE, "ScrollUsing", "scrollId", scrollId, "stack", $"{stack}");
            Send("scroll_using", CreateParametersWithBalance(("scroll", scrollId), ("scroll_stack", stack)));
        }

        public void SendWorkerSet(string workerId, string buildingType)
        {
            Show(PLAYER_STATE, "WorkerSet", "building_type", buildingType);
            // Uses Values, so no balance is added. The building type is called "house" here and
            // "building_type" in the log.
            Send("worker_set", Values(("worker_id", workerId), ("house", buildingType)));
        }

        // Builds its values with the method for battles, without heroes, while the tech event
        // below uses the one for the balance. Exchanging them could change the shared values that
        // accompany the event.
        public void SendBuildUpgradeDev2Dev(string buildId, int level) =>
            Send("house_upgrade", CreateBattleParameters(heroes: null, ("name", buildId), ("house_level", level)));

        public void SendTechLevelUp(string tech, int level) =>
            Send("tech", CreateParametersWithBalance(("tech", tech), ("tech_level", level)));

        // The names of the arguments equal the keys of the event, including the misspelled one.
        // Callers that use named arguments depend on them.
        public void HeroEquip(
            string hero_id,
            string item_slot,
            string item_ratity,
            string item_id,
            string rune,
            string enchant
        ) =>
            Send(
                "hero_equip",
                CreateParametersWithBalance(
                    ("hero_id", hero_id),
                    ("item_slot", item_slot),
                    (MisspelledRarity, item_ratity),
                    ("item_id", item_id),
                    ("rune", rune),
                    ("enchant", enchant)
                )
            );

        // The price and its currency are separate entries, so prices can only be added up per
        // currency. Both values for the remaining time are passed on without conversion, so the
        // caller is responsible for their units.
        public void SendBoostCraft(
            string craftId,
            string receiptId,
            int masterLevel,
            long price,
            string currency,
            float remainTimePerc,
            int remainTime
        ) =>
            ReportPayment(
                "boost_craft",
                CreateParametersWithBalance(
                    ("craft_id", craftId),
                    ("receipt_id", receiptId),
                    ("master_level", masterLevel),
                    ("price", price),
                    ("currency_name", currency),
                    ("remaining_time_perc", remainTimePerc),
                    ("remaining_time", remainTime)
                )
            );

        // The result of the merge is included, so the caller must already know it when it reports
        // the boost.
        public void SendBoostMerge(
            string mergeId,
            bool isSuccess,
            string catalystTemplateId,
            int masterLevel,
            long price,
            string currency,
            float remainTimePerc,
            int remainTime
        ) =>
            ReportPayment(
                "boost_merge",
                CreateParametersWithBalance(
                    ("merge_id", mergeId),
                    ("is_success", isSuccess),
                    ("master_level", masterLevel),
                    ("catalyst", ToTextOrNone(catalystTemplateId)),
                    ("price", price),
                    ("currency_name", currency),
                    ("remaining_time_perc", remainTimePerc),
                    ("remaining_time", remainTime)
                )
            );

        // The object must not be null, because its members are read at once. The craft type is
        // turned into text by interpolation, and the other values keep their types.
        public void SendTimeStoneBoostCraft(UseTimeStoneDataStatistic data) =>
            ReportPayment(
                "time_stones_using",
                CreateParametersWithBalance(
                    ("time_stone", data.TimeStoneTemplateId),
                    ("item", data.TargetItemTemplateId),
                    ("item_rarity", data.TargetItemRarity),
                    ("boost_time", data.BoostTimeSec),
                    ("spare_time", data.SpareTimeSec),
                    ("type", $"{data.CraftType}")
                )
            );

        // Has the same four entries for price and time at its end as the boosts for crafting and
        // merging.
        public void SendBoostHouseUpgrade(
            int houseLevel,
            string name,
            long price,
            string currency,
            float remainTimePerc,
            int remainTime
        ) =>
            ReportPayment(
                "boost_house_upgrade",
                CreateParametersWithBalance(
                    ("house_level", houseLevel),
                    ("name", name),
                    ("price", price),
                    ("currency_name", currency),
                    ("remaining_time_perc", remainTimePerc),
                    ("remaining_time", remainTime)
                )
            );

        // There is no remaining time, unlike in the boost of an upgrade.
        public void SendIncreaseProductivity(int houseLevel, string name, long price, string currency) =>
            ReportPayment(
                "increase_productivity",
                CreateParametersWithBalance(
                    ("house_level", houseLevel),
                    ("name", name),
                    ("price", price),
                    ("currency_name", currency)
                )
            );

        // The event for inventory slots has identical keys, so only the name "add_slot_craft" or
        // "add_slot_inventory" shows what was bought.
        public void SendAddSlotCraft(string slot_id, int slotsTotal, long price, string currency) =>
            ReportPayment(
                "add_slot_craft",
                CreateParametersWithBalance(
                    ("slot_id", slot_id),
                    ("slots_total", slotsTotal),
                    ("price", price),
                    ("currency_name", currency)
                )
            );

        public void SendAddSlotInventory(string slot_id, int slotsTotal, long price, string currency) =>
            ReportPayment(
                "add_slot_inventory",
                CreateParametersWithBalance(
                    ("slot_id", slot_id),
                    ("slots_total", slotsTotal),
                    ("price", price),
                    ("currency_name", currency)
                )
            );

        /// <summary>Reports an event of the crafting mini game, in the same way as a payment.</summary>
        public void SendMinigameCraft(MinigameStateEventData data)
        {
            // The dictionary from the data object is extended directly, so the balance must be
            // filled in before the report below.
            var values = data.Get();
            // Sets the "level" again, which is the town hall's in both cases.
            FillBalanceCurrencies(values, isBattle: false);
            // The payments above leave isAttributed at its default. Here it is switched off,
            // because playing the mini game is reported like a payment but is not one.
            ReportPayment("minigame_craft", values, isAttributed: false);
        }

        public void SendDailyMissionReroll(string currentQuestId) =>
            Report("daily_mission_reroll", CreateParametersWithBalance(("current_quest_id", currentQuestId)));

        // The balance comes first, and the price is reported next to its status, with no entry for
        // a currency.
        public void CityRequestEvent(string eventType, string item, string priceStatus, int price) =>
            Report(
                "city_requests",
                CreateParametersAfterBalance(
                    ("event", eventType),
                    ("item", item),
                    ("status_price", priceStatus),
                    ("price", price)
                )
            );

        // Has no id of the request, so this event and the one for its fulfilment can only be
        // compared by item, quantity and price.
        public void ClanRequestSend(string itemRequest, int itemQuantity, int creditPrice) =>
            Report(
                "clan_request_send",
                CreateParametersWithBalance(
                    ("item_request", itemRequest),
                    ("item_quantity", itemQuantity),
                    ("credit_price", creditPrice)
                )
            );

        // The first three entries repeat those of the sent request under the same keys. Keep them
        // equal, or the two events can no longer be compared.
        public void ClanRequestFulfill(
            string itemRequest,
            int itemQuantity,
            int creditPrice,
            int userPlaced,
            long fulfillTime
        ) =>
            Report(
                "clan_request_fulfill",
                CreateParametersWithBalance(
                    ("item_request", itemRequest),
                    ("item_quantity", itemQuantity),
                    ("credit_price", creditPrice),
                    ("user_placed", userPlaced),
                    ("fulfill_time", fulfillTime)
                )
            );

        // A quest without progress reports -1 for both numbers, which keeps it apart from a quest
        // at 0. With isProgress, a goal of 10 and a state of 4 are sent as 10 and 4; without it,
        // both become -1, whatever was passed. The last flag is sent as 1 or 0, not as a boolean
        // like "is_success" in the merge event.
        public void Quests(
            string questName,
            string eventType,
            bool isProgress,
            int questProgress,
            int currentProgress,
            bool completedAtOnce
        ) =>
            Report(
                "quests",
                CreateParametersAfterBalance(
                    ("quest_name", questName),
                    ("event_type", eventType),
                    ("quest_progress", isProgress ? questProgress : -1),
                    ("current_progress", isProgress ? currentProgress : -1),
                    ("completed_at_once", completedAtOnce ? 1 : 0)
                )
            );

        // The chest is reported with two ids, "chest" and "chest_visual". The reward is one text
        // whose format is up to the caller.
        public void SendDailyQuestCollect(string chestId, string chestClientId, string reward) =>
            Report(
                "daily_quests_rewards",
                CreateParametersAfterBalance(("chest", chestId), ("chest_visual", chestClientId), ("reward", reward))
            );

        // The status is sent under the key "event_type", as in the event for quests, and the
        // points are already text.
        public void DailyQuestProgression(string questId, string status, string points) =>
            Report(
                "daily_quests_progression",
                CreateParametersAfterBalance(("quest_name", questId), ("event_type", status), ("points", points))
            );
    }
}
