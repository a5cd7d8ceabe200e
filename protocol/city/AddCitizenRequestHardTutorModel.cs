namespace Korvo.Remote;

/// <summary>Requests the citizen who buys what the player has crafted in a tutorial lesson.</summary>
public sealed class AddCitizenRequestHardTutorModel : RemoteRequest
{
    public string ItemId;
    public string BuildId;
    public int Price;
    public string CitizenId;
}

/// <summary>Asks the server to offer the forge game of a tutorial lesson again.</summary>
public sealed class AddMiniGameRequestHardTutorModel : RemoteRequest
{
    public string RecipeTemplateId;
}

/// <summary>The reply to a chat with a citizen: the change of the player's energy for haggling.</summary>
public sealed class SmallTalkResultModel : RemoteModel
{
    public int EnergyChange;
}
