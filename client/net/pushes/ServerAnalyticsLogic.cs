/*
 * Forwards analytics records from the server to DevToDev and to the game's own prepared logs.
 * Event converts the text and picks a report by the record's command. Spending and income are then
 * split by GetKind into main currencies, event currencies and resources, because each kind is
 * reported through different calls. Spending is grouped first, so that main currencies form one
 * payment, while income is reported entity by entity.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>Sends the analytics events that only the server can detect, such as spent and earned resources.</summary>
public sealed class ServerAnalyticsLogic(AsyncDeserialize deserialize) : IClientLogic
{
    const string HARD = "hard";
    const string SPENDING = "spending";
    const string INCOMING = "incoming";

    static PrecreatedLogs Logs => VantorLog.PrecreatedLogs;

    public void Event(string jsonObject) =>
        deserialize.Convert<ServerAnalyticsDto>(
            jsonObject,
            record =>
            {
                // There is no default case, so a record with another command is dropped without a
                // log entry.
                switch (record.Command)
                {
                    case AnalyticType.spend:
                        ReportSpending(record);
                        break;
                    case AnalyticType.acquire:
                        ReportIncome(record);
                        break;
                    case AnalyticType.daily_quests:
                        Logs.DailyQuestProgression(
                            record.ContextId,
                            record.Context,
                            record.Entities.ConvertRewardToString()
                        );
                        break;
                }
            }
        );

    /// <summary>Several main currencies that were spent together are reported as one payment.</summary>
    static void ReportSpending(ServerAnalyticsDto record)
    {
        string item = record.ContextId;
        string itemType = record.Context;

        // Keeps the order in which the entities arrive, so the event currencies and resources
        // below are reported in that order.
        var amounts = new OrderedDictionary<string, long>();
        foreach (var entity in record.Entities)
            amounts[entity.Id] = entity.Value; // The server sends each id once, with its total.
        // A lookup returns an empty sequence for a missing kind, so the code below needs no checks
        // for absent groups. Amounts are cut to 32 bits here, before any of the spending reports.
        var spent = amounts.ToLookup(
            entry => GetKind(entry.Key),
            entry => KeyValuePair.Create(entry.Key, CutToInt(entry.Value))
        );

        var payment = spent[Kind.MainCurrency].ToDictionary();
        // Without main currencies, no payment is sent. With 50 of one and 10 of another, a single
        // payment holds both amounts.
        if (payment.Count > 0)
            Dev2DevController.SendVirtualPayment(item, payment, itemType);
        // Hard currency is logged in addition to the payment. It is found only if GetKind has
        // classed it as a main currency.
        if (payment.TryGetValue(HARD, out int hard))
            Logs.HardSpend(hard, item, itemType);
        foreach (var (_, amount) in spent[Kind.EventCurrency])
            Logs.EventCurrencyTransaction(SPENDING, amount, item, itemType, source: "");
        foreach (var (id, amount) in spent[Kind.Resource])
            Logs.ResourcesSpend(amount, id, item, itemType);
    }

    static void ReportIncome(ServerAnalyticsDto record)
    {
        foreach (var entity in record.Entities)
            switch (GetKind(entity.Id))
            {
                case Kind.MainCurrency:
                    // Only this call needs the shortened amount. The income logs below receive the
                    // full 64-bit value.
                    Dev2DevController.SendCurrencyAccrual(CutToInt(entity.Value), entity.Id, record.Context);
                    if (entity.Id == HARD)
                        Logs.HardIncome(entity.Value, record.Context);
                    break;
                case Kind.EventCurrency:
                    Logs.EventCurrencyTransaction(
                        INCOMING,
                        entity.Value,
                        item: "",
                        itemType: "",
                        source: record.Context
                    );
                    break;
                case Kind.Resource:
                    Logs.ResourcesIncome(entity.Value, entity.Id, record.Context);
                    break;
            }
    }

    /// <summary>
    /// The order of the checks decides: an id that passes both counts as a main currency, and an id
    /// that passes neither counts as a resource.
    /// </summary>
    static Kind GetKind(string id)
    {
        if (Dev2DevHelper.Singleton.IsMainCurrency(id))
            return Kind.MainCurrency;
        if (Dev2DevHelper.Singleton.IsEventCurrency(id))
            return Kind.EventCurrency;
        return Kind.Resource;
    }

    /// <summary>
    /// Converts an amount to 32 bits, as many events expect. Larger amounts become wrong, so they are logged as errors.
    /// </summary>
    static int CutToInt(long value)
    {
        // Logging does not stop the conversion. In an unchecked context, 3,000,000,000 is logged
        // as an error and then returned as -1,294,967,296.
        if (value > int.MaxValue)
            VantorLog.LogError(LogCategory.SYSTEM, "DevToDev int overflow while send statistics");
        return (int)value;
    }

    enum Kind
    {
        MainCurrency,
        EventCurrency,
        Resource,
    }
}
