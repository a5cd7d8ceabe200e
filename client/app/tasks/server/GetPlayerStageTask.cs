/*
 * Sends the server an event that carries the meta server token, so the token must exist before
 * this task starts. The reply is compared with the stage in the saved preferences: the same stage
 * completes the task, and a different one is saved and ends the task with a hidden error.
 */
namespace Korvo.Tasks;

using System.Globalization;
using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Requests the player's stage. If it has changed, the client restarts to load other content.</summary>
public sealed class GetPlayerStageTask(
    GameMessenger gameMessenger,
    RemoteCommunication remoteCommunication,
    MetaServerToken metaServerToken,
    IPrefsStorageController prefsStorage
) : BaseTask(gameMessenger)
{
    protected override double TimeoutInSeconds => 60;

    public override void Start()
    {
        base.Start();
        remoteCommunication.InvokeEvent(
            RemoteEventName.player_stage,
            new PlayerStageDTO { Token = metaServerToken.Token },
            OnStageReceived
        );
    }

    void OnStageReceived(RemoteModel reply)
    {
        if (reply.Error != ServerError.OK)
        {
            TaskError(reply.Error);
            return;
        }

        if (!int.TryParse(reply.Body, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int stage))
            VantorLog.Log(LogCategory.INIT, "Unknown player stage " + reply.Body);
        if (stage == prefsStorage.GetInt(PlayerPrefsConst.PLAYER_STAGE, 0))
        {
            TaskComplete();
            return;
        }

        // The stage must be saved before the task fails, or each new start would find the same
        // difference again. With 0 saved and 2 in the reply, this start saves 2 and fails. The
        // next start compares 2 with 2 and completes.
        prefsStorage.SaveInt(PlayerPrefsConst.PLAYER_STAGE, stage);
        TaskError("Player stage changed", hideMessage: true);
    }
}
