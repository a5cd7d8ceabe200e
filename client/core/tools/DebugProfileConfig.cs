/*
 * Holds the injected player and configuration on an object that survives scene changes, so both
 * stay reachable through one component.
 */
namespace Korvo.Tools;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Gives developers access to the player and the server's configuration.</summary>
[Unused]
public sealed class DebugProfileConfig : Component
{
    public Player Player { get; private set; }
    public DynamicConfig DynamicConfig { get; private set; }

    /// <summary>
    /// Both properties are null until injection has called this.
    /// </summary>
    [Inject]
    void Construct(Player player, DynamicConfig dynamicConfig)
    {
        Player = player;
        DynamicConfig = dynamicConfig;
    }

    protected override void Started() => Object.KeepAcrossScenes();
}
