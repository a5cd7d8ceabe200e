namespace Korvo.Remote;

/// <summary>Adds, accepts, rejects, removes or blocks a friend. The event decides which.</summary>
public sealed class FriendsClientRequestModel : IdFirstRequest
{
    public int FriendId;
}

/// <summary>Searches for players by name.</summary>
public sealed class FriendsSearchClientRequest : IdFirstRequest
{
    public string Search;
    public string Name;

    public static FriendsSearchClientRequest CreateByName(string name) => new() { Name = name };

    public static FriendsSearchClientRequest CreateBySearch(string search) => new() { Search = search };
}

public sealed class FriendsSearchClientResponse : RemoteModel
{
    public List<string> Names;
    public List<FriendData> Players;
}
