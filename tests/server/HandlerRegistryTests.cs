/*
 * Cross-checks lists that the compiler cannot keep in step: the handlers in
 * HandlerRegistry.Default, the client's table in RemoteEvents, the push order and the English
 * texts. The first two tests look up each handler's key in the client's table by name, so a key
 * that is no RemoteEventName fails them too. The last test reads the server's source as text
 * instead of running it.
 */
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
    public void Every_handler_reads_the_type_of_request_that_the_client_sends() =>
        Assert.All(
            HandlerRegistry.Default.Requests,
            handler =>
            {
                var sentType = RemoteEvents.Requests[Enum.Parse<RemoteEventName>(handler.Key)].Request;
                // The content does not matter, because IsType compares the exact runtime type. A
                // class derived from the expected one would fail.
                Assert.IsType(sentType, handler.Value.Deserialize("{}"));
            }
        );

    [Fact]
    public void Every_handler_reports_errors_in_a_type_of_reply_that_the_client_expects() =>
        Assert.All(
            HandlerRegistry.Default.Requests,
            handler =>
            {
                var errorType = handler.Value.CreateErrorReply("").GetType();
                var replyTypes = RemoteEvents.Requests[Enum.Parse<RemoteEventName>(handler.Key)].Replies;
                bool needsOnlyStatus = replyTypes.Length == 0; // Every type of reply contains it.

                if (handler.Value.Attribute.UsesPlainErrorReply)
                    Assert.Equal(typeof(RemoteModel), errorType);
                else if (!needsOnlyStatus)
                    Assert.Contains(errorType, replyTypes);
            }
        );

    [Fact]
    public void Every_push_has_a_position_in_the_push_order() =>
        Assert.DoesNotContain(RemoteEvents.Pushes.Keys, push => PushOrder.GetPosition(push) < 0);

    [Fact]
    public void Every_error_code_has_a_text()
    {
        string serverCode = Path.Combine(ContentBuilder.Program.FindContentFolder(), "..", "server");
        var texts = SourceContent.GetTexts("en").Select(text => text.Key).ToHashSet();
        // Finds a code where it is a complete string literal. One that is joined from pieces at
        // run time does not match.
        var keys = Directory
            .GetFiles(serverCode, "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), "\"(error_\\w+)\""))
            .Select(match => match.Groups[1].Value)
            .ToHashSet();
        // Without this known code, a search that finds nothing would let the next assertion pass
        // unnoticed.
        Assert.Contains("error_item_locked", keys);
        Assert.Empty(keys.Except(texts));
    }
}
