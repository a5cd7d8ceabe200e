namespace Korvo.Remote;

/// <summary>Puts a rune into an item.</summary>
public sealed class InsertRuneModel : RemoteRequest
{
    public string ItemId;
    public string RuneId;
}

/// <summary>Puts an enchantment on an item.</summary>
public sealed class EnchantItemModel : RemoteRequest
{
    public string ItemId;
    public string EnchantmentId;
}
