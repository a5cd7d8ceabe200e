namespace Korvo.LocalServer;

/// <summary>The progress that only the server needs.</summary>
public sealed class AccountProgress
{
    /// <summary>Decides which content packs the client needs.</summary>
    public int Stage;
}
