namespace Korvo.Remote;

/// <summary>Stores a panel of the developers' tools on the server.</summary>
public sealed class CheatPanelSaveRequestDto : RemoteRequest
{
    public string PanelName;
    public string PanelData;
    public string Password = "";
}

public sealed class CheatPanelLoadResultModel : RemoteModel
{
    public string PanelData;
}
