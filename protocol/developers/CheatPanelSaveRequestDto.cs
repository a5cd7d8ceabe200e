namespace Korvo.Remote;

/// <summary>Stores a menu of the testers' console on the server, where other testers can load it.</summary>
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
