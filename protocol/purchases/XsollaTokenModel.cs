/*
 * Returns a token together with its project id and sandbox flag.
 */
namespace Korvo.Remote;

public sealed class XsollaTokenModel : RemoteModel
{
    public bool IsSandbox;
    public string Token;
    public string ProjectId;
}
