/*
 * Runs each record type through Json twice: written, read and written again, and read with its
 * members set to null. Records holds the types, SampleRecords.Create fills an object of each, and
 * Read calls the generic Json.Read for a type known only at run time. Results are compared as JSON
 * text, so the records need not define equality. Two further tests read a DynamicConfig with null
 * entries.
 */
namespace Korvo.Tests.Protocol;

using System.Reflection;
using Korvo.Protocol;
using Korvo.Remote;
using Newtonsoft.Json.Linq;

/// <summary>Checks every record of the protocol. Reflection finds them and fills them with values.</summary>
public sealed class RecordTests
{
    /// <summary>
    /// A new public class is included by itself unless it shares the namespace of Json. IsAbstract
    /// also leaves out static classes, which are abstract to the runtime.
    /// </summary>
    static readonly Type[] Records =
    [
        .. typeof(RemoteModel)
            .Assembly.GetExportedTypes()
            .Where(t =>
                t is { IsClass: true, IsAbstract: false, IsGenericTypeDefinition: false }
                && t.Namespace != typeof(Json).Namespace
                && !t.IsSubclassOf(typeof(Attribute))
            ),
    ];

    [Fact]
    public void Every_record_survives_a_round_trip()
    {
        // Assert.All passes on an empty list, so without this check a filter that finds nothing
        // would go unnoticed.
        Assert.True(Records.Length > 200, "The search does not find all records.");
        Assert.All(
            Records,
            type =>
            {
                string text = Json.Write(SampleRecords.Create(type));
                object copy = Read(type, text);
                Assert.Equal(text, Json.Write(copy));
            }
        );
    }

    [Fact]
    public void Null_members_count_as_missing_and_unknown_ones_are_ignored()
    {
        Assert.All(
            Records,
            type =>
            {
                var json = JObject.Parse(Json.Write(SampleRecords.Create(type)));
                // The keys stay, and only their values become null. The unknown key is added after
                // the loop, so that it keeps its nested value.
                foreach (var member in json.Properties())
                    member.Value = null;
                json["unknown"] = new JArray(new JObject { ["a"] = 1 });

                object withoutMembers = Read(type, "{}");
                object withNulls = Read(type, json.ToString());
                Assert.Equal(Json.Write(withoutMembers), Json.Write(withNulls));
            }
        );
    }

    [Fact]
    public void Null_elements_in_lists_are_skipped()
    {
        var config = Json.Read<DynamicConfig>(
            """
            {
              "MapRegions": [null, {"Campaign":[null, {"MissionInfos":[null, {"i":"first"}]}]}],
              "HouseUpgrades": [{"UpgradePrices":[null, {"Id":"soft"}]}],
              "Characteristics": {"none":null, "sum":{"DependsOnCharacteristics":"hp"}},
              "ItemArtifacts": [{"ID":"sword","Parameters":[null, {"Id":"hp"}]}],
              "UnlockOnLevel": {"2":null}
            }
            """
        );

        // The mission lies behind a null in each of three nested lists.
        Assert.NotNull(config.GetMission("first"));
        Assert.Equal("soft", config.HouseUpgrades[0].UpgradePrices.Single().Id);

        // "sum" depends on "hp", so every item with "hp" gets it, too.
        Assert.Equal(["hp", "sum"], config.ItemArtifacts[0].Parameters.Select(x => x.Id));

        Assert.Empty(config.UnlockOnLevel);
    }

    [Fact]
    public void A_player_whose_test_groups_have_no_value_gets_the_default()
    {
        var config = Json.Read<DynamicConfig>(
            """{"HouseResources":[{"BuildId":"farm","RewardPerHour":{"DefaultValue":{"Id":"food"},"Groups":{"a":null}}}]}"""
        );

        // The player is in group "a", but its entry is null, so DefaultValue has to be used.
        List<string> groupsOfPlayer = [null, "a"];
        Assert.NotNull(config.GetExtractedResourceConfig("farm", "food", groupsOfPlayer));
    }

    /// <summary>
    /// The parameter type picks the overload of Json.Read. DoNotWrapExceptions lets a JSON error
    /// appear as it is, not inside a TargetInvocationException.
    /// </summary>
    static object Read(Type type, string text) =>
        typeof(Json)
            .GetMethod(nameof(Json.Read), [typeof(string)])!
            .MakeGenericMethod(type)
            .Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text], null);
}
