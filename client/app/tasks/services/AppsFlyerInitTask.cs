/*
 * Gives the attribution service the player's id and the push token, so both should be known before
 * this task starts. The task completes in the same call and does not wait for the service.
 */
namespace Korvo.Tasks;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Services;

/// <summary>Starts the attribution service in production, and mutes it in all other realms.</summary>
public sealed class AppsFlyerInitTask(
    GameMessenger gameMessenger,
    AppsFlyerController appsFlyer,
    SpecialReactiveProperty<EnvironmentType> realmType,
    Player player
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        // The log logic is muted only outside prod, and only if one of this type is registered.
        if (realmType.Value == EnvironmentType.prod)
            appsFlyer.Init(player.ID.ToString(CultureInfo.InvariantCulture), FirebasePushController.FirebaseToken);
        else
            VantorLog.GetLogic(typeof(LogLogicAppsFlyer))?.ChangeMute(true);
        TaskComplete();
    }
}
