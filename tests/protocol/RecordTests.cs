namespace Korvo.Tests.Protocol;

using Korvo.Protocol;
using Korvo.Remote;
using Newtonsoft.Json.Linq;

/// <summary>Checks every record of the protocol. Reflection finds them and fills them with values.</summary>
public sealed class RecordTests
{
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
        Assert.True(Records.Length > 200);
        Assert.Empty(
            Records
                .Select(type =>
                    Complaint(
                        type,
                        () =>
                        {
                            var text = Json.Write(SampleRecords.Create(type));
                            var again = Json.Write(Read(type, text));
                            return text == again ? null : $"{text}\n  became {again}";
                        }
                    )
                )
                .OfType<string>() // without those that are null
        );
    }

    [Fact]
    public void Null_members_count_as_missing_and_unknown_ones_are_ignored()
    {
        Assert.Empty(
            Records
                .Select(type =>
                    Complaint(
                        type,
                        () =>
                        {
                            var json = JObject.Parse(Json.Write(SampleRecords.Create(type)));
                            foreach (var member in json.Properties())
                                member.Value = null;
                            json["another"] = new JArray(new JObject { ["a"] = 1 });
                            string missing = Json.Write(Read(type, "{}"));
                            string nulls = Json.Write(Read(type, json.ToString()));
                            return missing == nulls ? null : $"{missing}\n  became {nulls}";
                        }
                    )
                )
                .OfType<string>() // without those that are null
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
              "UnlockOnLevel": {"2":null},
              "HouseResources": [{"BuildId":"farm","RewardPerHour":{"Groups":{"a":null},"DefaultValue":{"Id":"food"}}}]
            }
            """
        );
        Assert.NotNull(config.GetMission("first"));
        Assert.Equal("soft", config.HouseUpgrades[0].UpgradePrices.Single().Id);
        // "sum" depends on "hp", so every item with "hp" gets it, too.
        Assert.Equal(["hp", "sum"], config.ItemArtifacts[0].Parameters.Select(x => x.Id));
        Assert.Empty(config.UnlockOnLevel);
        Assert.NotNull(config.GetExtractedResourceConfig("farm", "food", [null, "a"]));
    }

    static object Read(Type type, string text) =>
        typeof(Json).GetMethod(nameof(Json.Read), [typeof(string)])!.MakeGenericMethod(type).Invoke(null, [text]);

    static string Complaint(Type type, Func<string> test)
    {
        string problem;
        try
        {
            problem = test();
        }
        catch (Exception e)
        {
            problem = (e.InnerException ?? e).Message;
        }
        return problem == null ? null : $"{type.Name}: {problem}";
    }
}
