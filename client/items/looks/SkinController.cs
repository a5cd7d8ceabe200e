namespace Korvo.Game.Skins;

using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;

/// <summary>Requests changes to a piece's appearance. The callback gets the reply, even if it is a refusal.</summary>
public sealed class SkinController(RemoteCommunication remoteCommunication)
{
    public void ApplyCustomizations(AddCustomizationModel sendModel, Action<RemoteModel> completeDelegate) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.customization_apply,
            sendModel,
            reply => completeDelegate?.Invoke(reply)
        );
}
