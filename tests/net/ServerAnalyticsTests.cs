/*
 * Lets the server broadcast analytics commands and checks which calls reach the analytics service,
 * in which order and with which amounts. A command carries a list of items that the client splits
 * into events by kind of currency. The recorded calls contain JSON, which Shorten reduces to the
 * amount to keep the expected lines readable. Two further tests cover the conversion of amounts
 * and rewards alone.
 */
namespace Korvo.Tests.Net;

using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Remote;

/// <summary>The server lets the client report events that only the server notices.</summary>
public sealed class ServerAnalyticsTests : SignedInFixture
{
    [Theory]
    [InlineData(
        AnalyticType.spend,
        "analytics purchase sword craft 1 {\"hard\":3}",
        "analytics hard_spend 3",
        "analytics ny_event_currency_transactions 2",
        "analytics resources_spend 5"
    )]
    [InlineData(
        AnalyticType.acquire,
        "analytics income 1 hard craft",
        "analytics hard_income 1",
        "analytics resources_income 5",
        "analytics income 3 hard craft",
        "analytics hard_income 3",
        "analytics ny_event_currency_transactions 2"
    )]
    [InlineData(AnalyticType.daily_quests, "analytics daily_quests_progression")]
    public void Each_type_of_currency_has_its_own_analytics_event(AnalyticType command, params string[] expected)
    {
        // "hard" occurs twice: of two payments only the last one counts, but each income.
        _services.Start();
        // Each item shows another rule. Of the two payments in "hard", only the 3 is reported,
        // while both incomes are. Wood counts as a resource, and the candy goes to an event of its
        // own. The daily quests command ignores the items.
        _pair.Server.Game.Broadcast(
            RemoteEventName.analytic,
            new ServerAnalyticsDto
            {
                Command = command,
                ContextId = "sword",
                Context = "craft",
                Entities =
                [
                    new() { Id = "hard", Value = 1 },
                    new() { Id = "wood", Value = 5 },
                    new() { Id = "hard", Value = 3 },
                    new() { Id = "event_ny_candy", Value = 2 },
                ],
            }
        );
        _pair.Step(5);
        // The order counts, too: incomes are expected in the order of the items.
        Assert.Equal(expected, _services.Calls.Where(line => line.StartsWith("analytics")).Select(Shorten));
    }

    [Fact]
    public void An_amount_that_is_too_large_for_the_service_is_cut_to_32_bits()
    {
        _services.Start();
        _pair.Server.Game.Broadcast(
            RemoteEventName.analytic,
            new ServerAnalyticsDto
            {
                Command = AnalyticType.spend,
                ContextId = "sword",
                Context = "craft",
                Entities = [new() { Id = "hard", Value = 3_000_000_000 }],
            }
        );
        _pair.Step(5);
        // The amount wraps around instead of stopping at the largest int: 3,000,000,000 -
        // 4,294,967,296 = -1,294,967,296.
        Assert.Contains(_services.Calls, line => line.Contains("{\"hard\":-1294967296}"));
    }

    [Fact]
    public void Rewards_are_converted_to_a_single_JSON_text()
    {
        // Null gives an empty text, but an empty list still gives a JSON object with an empty
        // array.
        Assert.Equal("", ((List<ShortItemDto>)null).ConvertRewardToString());
        Assert.Equal("{\"rewards\": []}", new List<ShortItemDto>().ConvertRewardToString());
        // Two amounts of the same item are not added up.
        Assert.Equal(
            "{\"rewards\": [{\"wood\":-5},{\"wood\":1000}]}",
            new List<InventoryItemDto>
            {
                new() { TemplateId = "wood", Count = -5 },
                new() { TemplateId = "wood", Count = 1000 },
            }.ConvertRewardToString()
        );
    }

    /// <summary>Reduces the values of an event to their amount.</summary>
    static string Shorten(string line)
    {
        // The pattern always matches and only declares the start of the JSON part. Lines without
        // such a part stay as they are, and so do purchases, whose JSON is itself expected.
        if (line.IndexOf(" {\"") is var start && start < 0 || line.Contains("purchase"))
            return line;
        // An event without an amount gives an empty text here, and TrimEnd then removes the space
        // that is left over.
        string amount = $"{Newtonsoft.Json.Linq.JObject.Parse(line[start..])["amount"]}";
        return $"{line[..start]} {amount}".TrimEnd();
    }
}
