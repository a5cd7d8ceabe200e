namespace Korvo.Tests.Server;

using System.Text.RegularExpressions;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.UI;

/// <summary>Compares the server's handlers with what the client sends and understands.</summary>
public sealed class HandlerRegistryTests
{
    [Fact]
    public void Every_handler_uses_the_request_and_reply_types_of_the_client()
    {
        Assert.All(
            HandlerRegistry.Default.Requests,
            handler =>
            {
                var exchange = RemoteEvents.Requests[Enum.Parse<RemoteEventName>(handler.Key)];
                Assert.IsType(exchange.Request, handler.Value.Deserialize("{}"));

                // After some requests, the client takes every normal reply for a success, so errors have another type.
                if (exchange.Replies.Length > 0 && !handler.Value.Attribute.UsesPlainErrorReply)
                    Assert.Contains(handler.Value.CreateErrorReply("").GetType(), exchange.Replies);
            }
        );
    }

    [Fact]
    public void Every_push_has_a_position_in_the_push_order() =>
        Assert.DoesNotContain(RemoteEvents.Pushes.Keys, push => PushOrder.GetPosition(push) < 0);

    [Fact]
    public void Every_error_code_has_a_text()
    {
        string serverCode = Path.Combine(ContentBuilder.Program.FindContentFolder(), "..", "server");
        var texts = SourceContent.GetTexts("en").Select(text => text.Key).ToHashSet();
        var keys = Directory
            .GetFiles(serverCode, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), "\"(error_\\w+)\""))
            .Select(match => match.Groups[1].Value)
            .ToHashSet();
        Assert.Contains("error_item_locked", keys);
        Assert.Empty(keys.Except(texts));
    }
}
