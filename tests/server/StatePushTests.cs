/*
 * Checks that a state pushed to a client shows the moment of its turn, whenever its text is
 * produced. The test signs in a second connection as the same player, changes the player in many
 * turns, and decodes what that connection was sent. The connection keeps each message as a task,
 * which runs either at once on another thread or only after all turns.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>A player's whole state is written while the server handles more requests, even of this player.</summary>
public sealed class StatePushTests
{
    const int Pieces = 600;
    const int Changes = 60;

    [Theory]
    [InlineData(true, Label = "by another thread")]
    [InlineData(false, Label = "long after")]
    public void A_pushed_state_contains_the_values_from_when_it_was_sent(bool isWrittenAtOnce)
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        using var peer = new TestClient(server);
        peer.SignIn();
        int player = peer.Player.ID;
        var connection = new Connection(isWrittenAtOnce);
        var login = new LoginDto { Token = peer.Token, DeviceCode = peer.Device };
        server.Game.Connect(connection).Receive(new Encoder().Encode(Packet.Event("login", Json.Write(login))));
        server.Game.RunTurn(
            player,
            turn =>
            {
                turn.GrantBeyondLimits(ItemType.ITEM.Of(turn.Config.ItemArtifacts[0].ID, Pieces));
            }
        );

        for (int i = 1; i <= Changes; i++)
            server.Game.RunTurn(
                player,
                turn =>
                {
                    // Trophies and item counts get the same number, so push 5 must read "5 5". A
                    // state mixed from two turns would read "5 5 6" or "5 6".
                    turn.Account.Info.Trophies = i;
                    turn.Account.Inventory.ForEach(item => item.Count = i);
                    turn.Refresh(RemoteEventName.player);
                }
            );

        // By now all turns are over, so a message that read the live state would say "60 60" each
        // time.
        if (!isWrittenAtOnce)
            connection.Sent.ForEach(message => message.Start());
        // Result waits for tasks that are still running. The list keeps the order of sending,
        // whichever task ends first.
        var pushes = connection
            .Sent.ConvertAll(message => new Parser().Parse(new Decoder().Decode(message.Result).json))
            .FindAll(message => message.name == nameof(RemoteEventName.player))
            .ConvertAll(message => SimpleBytesModel.Unpack<PlayerDTO>(message.data));
        Assert.Equal(
            Enumerable.Range(1, Changes).Select(i => $"{i} {i}"),
            // The first state is left out, because it was sent when the items were added.
            pushes
                .Skip(1)
                .Select(state =>
                    $"{state.AccountInfo.Trophies} {string.Join(' ', state.Inventory.Select(item => item.Count).Distinct())}"
                )
        );
    }

    sealed class Connection(bool isWrittenAtOnce) : Korvo.LocalServer.IConnection
    {
        public List<Task<string>> Sent { get; } = [];

        public void Send(OutgoingMessage frame)
        {
            // The text is first asked for inside the task, so producing it can overlap with later
            // turns.
            var writing = new Task<string>(() => frame.Text);
            Sent.Add(writing);
            if (isWrittenAtOnce)
                writing.Start();
        }

        public void Close() { }
    }
}
