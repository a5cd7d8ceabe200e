/*
 * Follows account data from the server to the places where the game uses it. The tests take _pair
 * and _services from the base class, fill a model with calls such as Set or UpdateLimits, and read
 * back what it shows. Purchases are also traced to the UI messages and analytics calls, and stored
 * properties to the server's copy of the account.
 */
namespace Korvo.Tests.Player;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The player's profile, his limits, and the values that the server saves for him.</summary>
public sealed class AccountTests : SignedInFixture
{
    /// <summary>At the last level, the server sends this instead of the experience that the next level needs.</summary>
    const int NoNextLevel = -1;

    /// <summary>
    /// Normally the progress is a quotient: 250 / 1000 = 0.25. At the last level the experience
    /// itself is shown as the needed amount, 250 of 250. The progress is 1 there even with 0
    /// experience, so it cannot come from dividing the two shown values.
    /// </summary>
    [Theory]
    [InlineData(250, 1000, 1000, 0.25f)]
    [InlineData(250, NoNextLevel, 250, 1f)]
    [InlineData(0, NoNextLevel, 0, 1f)]
    [InlineData(0, 0, 0, 0f)] // No valid level, but it must not cause a division by zero.
    public void The_experience_bar_is_full_at_the_last_level(int exp, int needed, int shownNeeded, float progress)
    {
        var account = _pair.GetService<PlayerAccountInfo>();
        account.Set(
            new()
            {
                Name = "Ada",
                Exp = exp,
                ExpMax = needed,
            }
        );
        Assert.Equal(exp, account.Exp.Value);
        Assert.Equal(shownNeeded, account.ExpMax.Value);
        Assert.Equal(progress, account.ExpProgress.Value);
    }

    [Fact]
    public void Premium_purchases_are_announced_but_only_new_ones_reach_analytics()
    {
        _pair.GetService<SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig>>().Value = new();
        _services.Start();
        var messages = new List<string>();
        foreach (string name in new[] { "UpdatePremiumPlayerInfo", "UpdateSuperPremiumPlayerInfo" })
            _pair.GetService<UIMessenger>().Subscribe(name, _ => messages.Add(name));

        var account = _pair.GetService<PlayerAccountInfo>("Public");
        // There are no earlier values to compare with, so this purchase is announced to the UI but
        // does not count as new for analytics.
        account.Set(
            new()
            {
                Name = "Ada",
                PremiumLastPurchase = 100,
                PremiumEnd = 4000,
            }
        );
        Assert.Equal(["UpdatePremiumPlayerInfo"], messages);
        Assert.Empty(_services.Calls);

        // Both purchase values change, so analytics gets two lines. Super premium ends at 500
        // instead of 0, which gives 500, and premium moves from 4000 to 7600, which gives 3600.
        // Each line reports the end of its own kind and 0 for the other.
        account.Set(
            new()
            {
                Name = "Ada",
                PremiumLastPurchase = 200,
                PremiumEnd = 7600,
                PremiumSuperLastPurchase = 200,
                PremiumSuperEnd = 500,
            }
        );
        // Another player's purchase must not reach analytics: the two lines expected below are
        // both Ada's.
        account.Set(new() { Name = "Bob", PremiumLastPurchase = 1 }, isOwnAccount: false);
        Assert.Equal(["UpdatePremiumPlayerInfo", "UpdateSuperPremiumPlayerInfo", "UpdatePremiumPlayerInfo"], messages);
        // The reported time is how much later the premium account now ends.
        Assert.Collection(
            _services.Calls.Where(line => line.StartsWith("analytics")),
            line =>
                Assert.EndsWith(
                    "\"premium_type\":\"super_premium\",\"premium_time\":500,\"premium_end\":0,\"superpremium_end\":500}",
                    line
                ),
            line =>
                Assert.EndsWith(
                    "\"premium_type\":\"premium\",\"premium_time\":3600,\"premium_end\":7600,\"superpremium_end\":0}",
                    line
                )
        );
    }

    [Fact]
    public void Account_properties_are_stored_on_the_server()
    {
        var storage = _pair.GetService<AccountInfoStorage>();
        Assert.False(storage.IsValueEquals("tab", "")); // It is missing, not empty.
        // The local storage has the new value at once, before any step has run. The server gets it
        // during the steps that follow.
        storage.SetValue("tab", "weapons", ignoreIfEquals: true);
        Assert.Equal("weapons", storage.AccountStorage["tab"].Value);

        _pair.Step(5);
        Assert.Equal("weapons", _pair.RunTurn(turn => turn.Account.Info.customProperties["tab"]));

        // The baseline. Equal values are skipped only with ignoreIfEquals: the first call below
        // adds no request, the second adds one although the value is the same.
        int sent = SendAndCountRequests();
        storage.SetValue("tab", "weapons", ignoreIfEquals: true);
        Assert.Equal(sent, SendAndCountRequests());
        storage.SetValue("tab", "weapons", ignoreIfEquals: false);
        Assert.Equal(sent + 1, SendAndCountRequests());

        // Steps before it counts, so that a waiting request is sent first. The log keeps its older
        // lines, so the result is a running total and only differences between two calls mean
        // something.
        int SendAndCountRequests() =>
            _pair.Step(5).Log.Count(line => line.Contains($"Send {RemoteEventName.player_set_custom_prop} with data"));
    }

    [Fact]
    public void New_limits_replace_all_old_ones()
    {
        // A resource without an entry is unlimited, whereas the slot counts start at 0. Code that
        // reads a resource limit must therefore check for -1 before it compares amounts.
        const int noLimit = -1;
        var limits = new PlayerLimits();
        Assert.Equal(0, limits.InventorySlotsCount);
        Assert.Equal(0, limits.CraftSlotsCount);
        Assert.Equal(noLimit, limits.GetResourceLimit("wood"));

        limits.UpdateLimits(new() { ResourceLimits = new() { ["wood"] = 50 } });
        Assert.Equal(50, limits.GetResourceLimit("wood"));
        Assert.Equal(noLimit, limits.GetResourceLimit("soft"));

        // This update names no resources, and the 50 for wood is gone. Updates are not merged, so
        // a caller has to pass all limits each time.
        limits.UpdateLimits(new());
        Assert.Equal(noLimit, limits.GetResourceLimit("wood"));
    }

    [Fact]
    public void Missing_requirements_for_spells_and_catalysts_have_defaults()
    {
        string[] defaultForCatalysts = ["tech_bomb", "house_laboratory"];
        var limits = new PlayerLimits();
        limits.UpdateLimits(new() { SpellScreenLimits = [], ShowCatalystLimits = null });
        Assert.Empty(limits.SpellScreenLimits); // An empty list is not missing.
        Assert.Equal(defaultForCatalysts, limits.ShowCatalystLimits.Select(requirement => requirement.Id));

        // The spell list was empty after the first update. Null now brings in the default, so it
        // does not mean "keep the old list".
        limits.UpdateLimits(new() { SpellScreenLimits = null, ShowCatalystLimits = null });
        Assert.Equal(["tech_bomb"], limits.SpellScreenLimits.Select(requirement => requirement.Id));
        Assert.Equal(defaultForCatalysts, limits.ShowCatalystLimits.Select(requirement => requirement.Id));
    }

    [Fact]
    public void Profile_screens_show_the_player_or_the_other_player_selected()
    {
        var selector = _pair.GetService<PlayerSelector>();
        var provider = new DataProvider([new PlayerSelectorSource(selector)]);
        _pair
            .GetService<PublicPlayer>()
            .FromDTOPublicPlayer(
                new()
                {
                    AccountInfo = new() { ID = 7, Name = "Ada" },
                }
            );
        // Loading the public player does not select it, so the signed-in player, "Guest", is still
        // shown.
        Assert.Equal("Guest", Shown());
        selector.SetPublicPlayerAsCurrentPlayer();
        Assert.Equal("Ada", Shown());
        selector.SetPlayerAsCurrentPlayer();
        Assert.Equal("Guest", Shown());

        // Looks up the whole path again on each call, so it follows the selector without a new
        // provider.
        object Shown() => provider.GetData("PlayerSelector.AccountInfo.Name.Value");
    }
}
