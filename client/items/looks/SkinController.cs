namespace Korvo.Game.Skins;

using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>
/// Asks the server to change the look of a piece. Each caller hears the reply to his own request, refusals included.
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
