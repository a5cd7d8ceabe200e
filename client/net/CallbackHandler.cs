/*
 * Keeps each added package in a list until a reply with the same ID arrives. Event deserializes
 * the reply, then InvokeCallback finds the package, runs its callback, removes it and raises the
 * Finished signal.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Remote;

/// <summary>Passes each reply to the callback of its request. Both sockets use the same handler.</summary>
public sealed class CallbackHandler(GameMessenger gameMessenger, AsyncDeserialize deserialize) : IClientLogic
{
    readonly List<RemoteDataPackage> _messageCache = [];

    public void AddMessage(RemoteDataPackage package) => _messageCache.Add(package);

    public void Event(string jsonObject) => deserialize.Convert<RemoteModel>(jsonObject, InvokeCallback);

    void InvokeCallback(RemoteModel reply)
    {
        var package = _messageCache.Find(p => p.Data.ID == reply.ID);
        if (package == null)
        {
            // Also reached by a second reply to the same request, because the first one removed
            // the package.
            VantorLog.LogImportant(LogCategory.REMOTE, $"ServerEvent callback {reply.ID} not found ");
            return;
        }
        VantorLog.PrecreatedLogs.SendRemoteCommandReceiveLog(
            package.EventName,
            deserialize.CountInQueue,
            reply.Error,
            reply.Body
        );
        // Replies with an error reach the callback too, and the signal below then reports the
        // request as Finished with IsOk false.
        if (package.Callback != null)
            Faults.RunSafely(() => package.Callback(reply), $"The callback of {package.EventName} failed");
        _messageCache.Remove(package);
        gameMessenger.RaiseEvent(
            new RequestToServerSignal
            {
                RequestState = RequestToServerSignal.RequestStates.Finished,
                RequestName = package.EventNameEnum,
                Package = package,
                IsOk = reply.Error == ServerError.OK,
            }
        );
    }
}
