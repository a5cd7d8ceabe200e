namespace Korvo.Remote;

/// <summary>Marks a recipe as a favourite, or no longer.</summary>
public sealed class AddToFavouriteRequest : RemoteRequest
{
    public int Mode;
    public string craftId;
}

/// <summary>Sends expeditions, several runs at a time.</summary>
public sealed class MultipleGrindRequestModel : RemoteRequest
{
    public Dictionary<string, int> Missions;
}

public sealed class MultipleGrindResponseModel : RemoteModel
{
    public Dictionary<string, int> MissionIds;
}

/// <summary>Sends a worker to a building; without a building the worker is taken off work.</summary>
public sealed class WorkerSlotModel : RemoteRequest
{
    public string HouseType;
    public int SlotId;
    public string WorkerId;
}
