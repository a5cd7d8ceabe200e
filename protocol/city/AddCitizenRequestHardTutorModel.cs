namespace Korvo.Remote;

/// <summary>Stages a citizen's request during the tutorial.</summary>
public sealed class AddCitizenRequestHardTutorModel : RemoteRequest
{
    public string ItemId;
    public string BuildId;
    public int Price;
    public string CitizenId;
}

/// <summary>Stages a request for the forge game during the tutorial.</summary>
public sealed class AddMiniGameRequestHardTutorModel : RemoteRequest
{
    public string RecipeTemplateId;
}

/// <summary>The reply to a chat with a citizen: the energy it gave or took.</summary>
public sealed class SmallTalkResultModel : RemoteModel
{
    public int EnergyChange;
}
