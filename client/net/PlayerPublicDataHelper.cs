/*
 * Builds the request address, sends it with a limit of 30 seconds, and turns the reply into a
 * record or an error text. It keeps no state, so each call sends a new request. The result arrives
 * only through the callback.
 */
namespace Korvo.Net;

using System.Globalization;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Requests the public data of an account from the authentication server.</summary>
public static class PlayerPublicDataHelper
{
    /// <param name="onComplete">Receives the data and an empty text, or null and the error.</param>
    public static void GetPlayerPublicData(
        string authHost,
        string serverId,
        int userId,
        Action<PlayerPublicData, string> onComplete
    )
    {
        VantorLog.Log(LogCategory.REMOTE, "Get player public data");
        // A null server id becomes an empty parameter. User 7 on server "a b" gives
        // "id=7&serverId=a%20b".
        string url = string.Format(
            CultureInfo.InvariantCulture,
            "{0}/account/public/info?id={1}&serverId={2}",
            authHost,
            userId,
            Uri.EscapeDataString(serverId ?? "")
        );
        VantorLog.Log(LogCategory.REMOTE, "Send player data request path: " + url);
        AsyncServices.Http.Send(
            new HttpCall { Url = url, Timeout = TimeSpan.FromSeconds(30) },
            reply =>
            {
                string error = reply.ErrorMessage;
                VantorLog.Log(
                    LogCategory.REMOTE,
                    $"Player request result {reply.Status} data: {reply.Text} error: {error}"
                );
                var record = error == "" ? Json.ReadOrNull<PlayerPublicData>(reply.Text) : null;
                // A successful reply with an unreadable body counts as an error, so an empty error
                // text guarantees a record.
                if (error == "" && record == null)
                    error = "Incorrect json";
                onComplete?.Invoke(record, error);
            }
        );
    }
}
