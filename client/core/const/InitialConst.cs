namespace Korvo.Const;

/// <summary>Constants of the start-up chain.</summary>
public static class InitialConst
{
    /// <summary>Marks a start-up error that the player is not shown.</summary>
    public const string HIDE_MESSAGE_KEY = "hide_message_key";

    /// <summary>Marks a start-up error that passes by itself as soon as a server answers.</summary>
    public const string IS_SERVER_AWAY_KEY = "is_server_away_key";
}
