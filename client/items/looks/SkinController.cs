namespace Korvo.Game.Skins;

using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>
/// Requests changes to a piece's appearance. The callback receives the reply, even if the server has refused the
/// request.
/// </summary>
public sealed class SkinController(RemoteCommunication remoteCommunication)
{
    public void ApplyCustomizations(AddCustomizationModel sendModel, Action<RemoteModel> completeDelegate) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.customization_apply,
            sendModel,
            reply => completeDelegate?.Invoke(reply)
        );
}
