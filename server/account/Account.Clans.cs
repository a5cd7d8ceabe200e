namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal Allegiance Allegiance => Get<Allegiance>();
}

/// <summary>Where a player belongs. His place there stands in the <see cref="Clan"/> itself.</summary>
public sealed class Allegiance
{
    /// <summary>The id of his clan; null without one.</summary>
    public string? Clan;
}
