namespace Korvo.Remote;

/// <summary>Adds a recipe to the player's favourites if the mode is 1, or removes it if it is 0.</summary>
public sealed class AddToFavouriteRequest : RemoteRequest
{
    public int Mode;
    public string craftId;
}

/// <summary>Fights expeditions automatically. The request contains the number of battles for each mission.</summary>
public sealed class MultipleGrindRequestModel : RemoteRequest
{
    public Dictionary<string, int> Missions;
}

/// <summary>The reply to automatic expeditions: how many battles had doubled loot, by mission.</summary>
public sealed class MultipleGrindResponseModel : RemoteModel
{
    public Dictionary<string, int> MissionIds;
}

/// <summary>Moves a worker to a building. Without a building, he stops working.</summary>
public sealed class WorkerSlotModel : RemoteRequest
{
    public string HouseType;
    public int SlotId;
    public string WorkerId;
}
