namespace Korvo.LocalServer;

/// <summary>What players write. There is no channel to write into yet, but a test realm obeys the testers' commands.</summary>
static class ChatRequests
{
    [Request(RemoteEventName.chat)]
    static void Write(Turn turn, SendChatMessageData request)
    {
        if (request.Message?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is ["!adm", .. var words]) TesterCommands.Obey(turn, words);
        else throw new Refusal("error_no_channel");
    }
}
