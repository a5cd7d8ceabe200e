namespace Korvo.Const;

/// <summary>Keys for errors during the start.</summary>
public static class InitialConst
{
    /// <summary>Marks an error that is not shown to the player.</summary>
    public const string HIDE_MESSAGE_KEY = "hide_message_key";

    /// <summary>Marks an error after which the start can continue when a server responds again.</summary>
    public const string IS_SERVER_AWAY_KEY = "is_server_away_key";
}
