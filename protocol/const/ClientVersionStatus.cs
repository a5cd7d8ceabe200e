namespace Korvo.Const;

/// <summary>What the status server thinks of a client version.</summary>
public enum ClientVersionStatus
{
    Disable = -1,
    Ok = 0,
    UpdateAvailable = 1,
    UpdateRequired = 2,
}
