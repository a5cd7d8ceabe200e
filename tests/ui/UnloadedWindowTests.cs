namespace Korvo.Tests;

using System.Reflection;
using Korvo.Core;
using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.UI;

/// <summary>
/// At the start and the end of a battle, a window can be unloaded with its scene without being hidden before.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class UnloadedWindowTests
{
    const BindingFlags Fields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    [Trait("Takes", "long")]
    [Fact]
    public void Unloading_a_window_resets_its_flags_in_all_services() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var knownFlags = GetActiveFlags(game);
            var leftovers = new List<string>();
            foreach (string node in Gallery.Nodes.Where(node => !node.Contains("Test", StringComparison.Ordinal)))
            {
                Gallery.OpenNode(game, node);
                game.Wait(1);
                ReloadTown(game);
                leftovers.AddRange(GetActiveFlags(game).Where(knownFlags.Add).Select(flag => $"{node}: {flag}"));
            }
            Assert.Empty(leftovers);
        });

    static void ReloadTown(Driver game)
    {
        bool isThere = false;
        game.GetService<SceneTransitorHelper>().TransitToCity(showFade: true, Driver.TownNode, () => isThere = true);
        game.Pair.WaitUntil(() => isThere, "the town").WaitForTownIntroEnd();
        game.WaitForIdle().ReturnToTown();
    }

    /// <summary>
    /// Everything that is true in the services, and in the cache that the windows share. The kind of the last battle is
    /// left out, because it is kept until the map opens.
    /// </summary>
    static HashSet<string> GetActiveFlags(Driver game) =>
        [
            .. from service in Game.GlobalContainer.ResolveAll<IDisposable>()
            from field in service.GetType().GetFields(Fields)
            where field.Name != "_lastMissionAutoBattleStatus"
            where field.GetValue(service) is true or SpecialReactiveProperty<bool> { Value: true }
            select $"{service.GetType().Name}.{field.Name}",
            .. game.GetService<CacheDataController>()
                .Data.Where(entry => entry.Data is true)
                .Select(entry => entry.Name),
        ];
}
