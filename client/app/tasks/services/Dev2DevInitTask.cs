/*
 * Hands the game's version, the player's ids and level and the attribution id to the analytics
 * service. The player's data must therefore have arrived, and AppsFlyerInitTask starts the service
 * that the last id belongs to.
 */
namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>Starts the analytics service, but only in production.</summary>
public sealed class Dev2DevInitTask(
    GameMessenger gameMessenger,
    Dev2DevController dev2Dev,
    Player player,
    SpecialReactiveProperty<EnvironmentType> realmType,
    SpecialReactiveProperty<GameConfig> gameConfig,
    AppsFlyerController appsFlyer
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        // Other realms send nothing, so tests do not change the statistics. Version 1.2 with code
        // 34 is reported as "1.2 (34)".
        if (realmType.Value == EnvironmentType.prod)
            dev2Dev.Init(
                $"{gameConfig.Value.CurrentVersion} ({gameConfig.Value.VersionCode})",
                player.ID.ToString(CultureInfo.InvariantCulture),
                player.AccountId,
                player.AccountInfo.Level.Value,
                appsFlyer.AppsFlyerId,
                isTester: false
            );
        TaskComplete();
    }
}
