/*
 * Reports what players pay, earn, spend and look at in the shop, each event to its own set of
 * services. A method first collects named values, often together with the player's balance, and
 * then passes them to a helper of this class. The choice of helper decides who receives the event:
 * Send reaches only analytics, Report adds the log and attribution, and ReportPayment adds crash
 * reports as well. Real payments, ad revenue and the shop's view call some services directly,
 * because these expect different names or values. The only shared state read here is the balance,
 * which comes from Dev2DevHelper.Singleton.
 */
namespace Korvo.Logging;

using System.Globalization;
using static LogCategory;

// Events for payments, currencies, the shop and its offers.
public static partial class LogExtension
{
    extension(PrecreatedLogs precreatedLogs)
    {
        /// <summary>
        /// Reports a purchase with real money. The receipt and the exact price are not sent, because existing
        /// statistics do not contain them.
        /// </summary>
        public void SendRealCurrencyPayment(
            string orderId,
            string receiptId,
            double price,
            decimal priceDecimal,
            string productId,
            string currencyCode
        )
        {
            // This record goes out under a tag of its own and holds only the price, apart from the
            // purchase event below.
            VantorLog.Log(PAYMENT, logTag: "test_payment_price", $"Price: {price}");
            Dev2DevController.SendRealCurrencyPayment(orderId, price, productId, currencyCode);

            // The price is formatted with the invariant culture, so 4.99 becomes "4.99" on a
            // device whose language uses a decimal comma, too. The values become alternating keys
            // and values before they are sent.
            var values = Values(
                ("af_revenue", price.ToString(CultureInfo.InvariantCulture)),
                ("af_currency", currencyCode),
                ("af_quantity", 1),
                ("af_content_id", productId),
                ("af_order_id", orderId),
                ("af_receipt_id", orderId) // existing statistics contain the order's id here, too
            );
            SendToAttribution(PAYMENT, "af_purchase", ConvertParameters(values));
        }

        public void SendCurrencyBalance()
        {
            // Without a balance, which is null in this case, nothing is sent.
            if (Dev2DevHelper.Singleton.GetAllCurrencyForAnalytics() is { } balance)
                Dev2DevController.SendCurrentBalance(balance);
        }

        // The balance follows the event's own values. If it contained a key such as "amount", it
        // would replace the value but keep its position, so new keys must not collide with those
        // of the balance.
        public void ResourcesSpend(int value, string name, string contextId, string context) =>
            Send(
                "resources_spend",
                CreateParametersWithBalance(
                    ("amount", value),
                    ("res_name", name),
                    ("item", contextId),
                    ("itemtype", context)
                )
            );

        // Has one "source" where spending has "item" and "itemtype".
        public void ResourcesIncome(long value, string name, string context) =>
            Send(
                "resources_income",
                CreateParametersWithBalance(("amount", value), ("res_name", name), ("source", context))
            );

        // The currency is implied by the event's name, so there is no "res_name" as in the events
        // for resources.
        public void HardIncome(long amount, string source) =>
            Send("hard_income", CreateParametersWithBalance(("amount", amount), ("source", source)));

        // The key is "item_type" here, but "itemtype" in "resources_spend". Statistics read them
        // as different fields.
        public void HardSpend(int amount, string item, string itemType) =>
            Send(
                "hard_spend",
                CreateParametersWithBalance(("amount", amount), ("item", item), ("item_type", itemType))
            );

        /// <param name="transactionType">"incoming" or "spending".</param>
        public void EventCurrencyTransaction(
            string transactionType,
            long amount,
            string item,
            string itemType,
            string source
        ) =>
            Send(
                "ny_event_currency_transactions",
                CreateParametersWithBalance(
                    ("transaction_type", transactionType),
                    ("amount", amount),
                    ("source", source),
                    ("item", item),
                    ("item_type", itemType)
                )
            );

        // The click has no details, so the event goes out with an empty set of values and without
        // the balance.
        public void RubiesInfoClick() => Send("rubies_info_click", Values());

        /// <summary>
        /// Reports how long the shop has been open, when the player starts a purchase or closes the shop.
        /// </summary>
        /// <param name="duration">In seconds.</param>
        /// <param name="purchaseId">The selected product; empty if the player closes the shop.</param>
        public void ShopView(double duration, string purchaseId)
        {
            // Analytics gets this event in both cases. An empty id becomes "none", so closing the
            // shop after 12.5 seconds gives duration 12.5 and purchaseId "none".
            Send("shop_view", Values(("duration", duration), ("purchaseId", ToTextOrNone(purchaseId))));

            // The other services receive either the purchase or the view.
            bool isPurchase = !string.IsNullOrEmpty(purchaseId);
            // With a product, the others get "buy_button" without the duration. Without one, they
            // get "shop_view" with the duration only.
            if (isPurchase)
            {
                ReportBuyButton(purchaseId, isFromShop: true);
            }
            else
            {
                SendToAttribution(PLAYER_STATE, "shop_view", "duration", $"{duration}");
                FirebaseController.SendCustom("shop_view", "duration", $"{duration}");
            }
        }

        /// <summary>Reports that the player starts to buy an offer. If the id is empty, no event is sent.</summary>
        public void OfferView(double duration, string purchaseId)
        {
            // The duration is not sent. Analytics gets no event from this method, in contrast to
            // ShopView.
            if (!string.IsNullOrEmpty(purchaseId))
                ReportBuyButton(purchaseId, isFromShop: false);
        }

        // The balance comes first and the offer's values follow, so on an equal key the offer's
        // value wins. The price is converted from decimal to double, which keeps about 15 to 17
        // significant digits.
        public void OfferReceived(
            string offerName,
            decimal offerPrice,
            long offerStartTime,
            long offerEnd,
            string primaryReward,
            string reward,
            string bonusReward,
            int offerSlot
        ) =>
            Report(
                "offer_received",
                CreateParametersAfterBalance(
                    ("offer_name", offerName),
                    ("offer_price", (double)offerPrice),
                    ("offer_start_time", offerStartTime),
                    ("offer_end", offerEnd),
                    ("primary_reward", primaryReward),
                    ("reward", reward),
                    ("bonus_reward", bonusReward),
                    ("offer_slot", offerSlot)
                )
            );

        /// <summary>Reports what the player did with an offer.</summary>
        /// <param name="interactionType">"view", "click_buy" or "dismiss".</param>
        /// <param name="eventTime">The start, as a Unix time.</param>
        /// <param name="interactionDuration">In seconds.</param>
        public void OfferInteract(
            string offerName,
            string interactionType,
            long eventTime,
            double interactionDuration
        ) =>
            Report(
                "offer_interaction",
                CreateParametersAfterBalance(
                    ("offer_name", offerName),
                    ("interaction_type", interactionType),
                    ("event_time", eventTime),
                    ("interaction_duration", interactionDuration)
                )
            );

        // One event covers both kinds of premium. The flag selects only "premium_type", and both
        // end times are sent in either case.
        public void PremiumIncome(bool isSuperPremium, int premiumTime, long premiumEnd, long superPremiumEnd) =>
            Report(
                "premium_income",
                CreateParametersAfterBalance(
                    ("premium_type", isSuperPremium ? "super_premium" : "premium"),
                    ("premium_time", premiumTime),
                    ("premium_end", premiumEnd),
                    ("superpremium_end", superPremiumEnd)
                )
            );

        // Attribution is on by default in ReportPayment, so this purchase reaches the log and all
        // three services.
        public void SendResourcePackBought(string packId, long price, string currency) =>
            ReportPayment(
                "resource_pack_bought",
                CreateParametersWithBalance(("pack_id", packId), ("price", price), ("currency_name", currency))
            );

        [Unused]
        public void SendAd(
            string country,
            string adUnit,
            string adType,
            string network,
            string place,
            double revenue,
            string currency
        )
        {
            const string mediation = "ironSource";
            // The revenue is passed as a number of its own, and the dictionary holds only the
            // details that have no parameter in this call.
            AppsFlyerController.SendAdRevenue(
                network,
                mediation,
                revenue,
                currency,
                new OrderedDictionary<string, string>
                {
                    ["country"] = country,
                    ["ad_unit"] = adUnit,
                    ["ad_type"] = adType,
                    ["placement"] = place,
                }
            );
            // The log gets the same data as a flat list of keys and values, so each key must stay
            // directly before its value.
            Show(
                PAYMENT,
                "ad_success",
                "country",
                country,
                "ad_unit",
                adUnit,
                "ad_type",
                adType,
                "placement",
                place,
                "network",
                network,
                "network_type",
                mediation,
                "revenue",
                $"{revenue}",
                "currency",
                currency
            );
            // The names differ from those in the log: the mediation is "ad_platform" here and
            // "network_type" there, and the network is "ad_source". The revenue stays a number
            // under "value" instead of becoming text.
            FirebaseController.Send(
                "ad_impression",
                Values(
                    ("ad_platform", mediation),
                    ("ad_source", network),
                    ("ad_unit_name", adUnit),
                    ("ad_format", adType),
                    ("currency", currency),
                    ("value", revenue)
                )
            );
        }

        /// <summary>Reports how many times the player has used a feature.</summary>
        public void SendAppsflyerAccumulativeEvent(string eventName, int count) =>
            ReportMilestone($"{eventName}_x{count}");
    }

    /// <summary>
    /// Shared by the shop and the offers, which only the flag tells apart. The product's id goes to
    /// the log and attribution, while crash reports get just the flag.
    /// </summary>
    static void ReportBuyButton(string purchaseId, bool isFromShop)
    {
        SendToAttribution(PLAYER_STATE, "buy_button", "af_content_id", purchaseId, "is_from_shop", $"{isFromShop}");
        FirebaseController.SendCustom("buy_button", "is_from_shop", $"{isFromShop}");
    }

    /// <summary>
    /// The event has no values, so the name must say everything: feature "craft" used 5 times
    /// arrives as "craft_x5". It goes to attribution, the log and crash reports, but not to
    /// analytics.
    /// </summary>
    static void ReportMilestone(string name)
    {
        SendToAttribution(name, isLogged: true);
        FirebaseController.SendCustom(name);
    }
}
