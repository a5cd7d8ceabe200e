namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<PlayerUnitDto> Heroes => Get(start => start.Player.Deck);
}
