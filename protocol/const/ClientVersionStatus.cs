namespace Korvo.Const;

/// <summary>Whether the server accepts this version of the client.</summary>
public enum ClientVersionStatus
{
    Disable = -1,
    Ok = 0,
    UpdateAvailable = 1,
    UpdateRequired = 2,
}
