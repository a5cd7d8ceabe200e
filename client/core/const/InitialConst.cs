namespace Korvo.Const;

/// <summary>Constants of the start-up chain.</summary>
public static class InitialConst
{
    /// <summary>Marks a start-up error that the player is not shown.</summary>
    public const string HIDE_MESSAGE_KEY = "hide_message_key";
}
