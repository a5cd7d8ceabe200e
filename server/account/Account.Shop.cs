namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>What the player has bought, and what he is offered.</summary>
    internal ShopRecord Shop => Get<ShopRecord>();
}

/// <summary>The shop's book about one player.</summary>
sealed class ShopRecord
{
    /// <summary>How often he has bought what cannot be bought without end.</summary>
    public Dictionary<string, int> Bought = [];

    /// <summary>The gifts that he has taken since <see cref="Day"/> has begun.</summary>
    public List<string> GiftsTaken = [];
    public long Day;
}
