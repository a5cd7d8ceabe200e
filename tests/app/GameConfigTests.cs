/*
 * Reads a GameConfig from JSON and checks that its indexer returns values by property name, and
 * null both for an unknown name and for the indexer's own.
 */
namespace Korvo.Tests.App;

using Korvo.Protocol;
using Korvo.Settings;

public class GameConfigTests
{
    [Fact]
    public void Configuration_values_can_be_read_by_name()
    {
        var config = Json.Read<GameConfig>(
            """{"CurrentVersion":"1.2","VersionCode":3,"PlatformNewsLink":"http://news","ReferralsReward":50}"""
        );
        // The values are compared as objects, so VersionCode must be the number 3, not "3".
        Assert.Equal(
            ["1.2", 3, "http://news", 50, null, null],
            new[]
            {
                "CurrentVersion",
                "VersionCode",
                "PlatformNewsLink",
                "ReferralsReward",
                "NoSuchLink",
                "Item", // The indexer itself, which has no value.
            }.Select(name => config[name])
        );
    }
}
