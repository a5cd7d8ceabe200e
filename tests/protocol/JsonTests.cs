namespace Korvo.Tests.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

public sealed class JsonTests
{
    [Fact]
    public void Requests_are_written_whole_and_in_order()
    {
        Assert.Equal("""{"Data":null,"ID":5,"DataType":"data"}""", Json.Write(new SimpleStringDto { ID = 5, DataType = "data" }));
        Assert.Equal("""{"Credential":{"Type":-1,"Value":"X"},"App":"a","Country":null}""",
            Json.Write(new AuthRequestModel { AppId = "a", Credential = new(Korvo.Const.SocialConst.CredentialType.DEVICE, "X") }));
        Assert.Equal("""{"MinimalRarity":3,"Type":1,"Id":"soft","Value":7}""",
            Json.Write(new ShortItemDtoWithRarity { MinimalRarity = Rarity.Rare, Type = ItemType.COIN, Id = "soft", Value = 7 }));
        Assert.Equal("""{"Id":"a","Value":5.0}""", Json.Write(new CharacteristicModel { Id = "a", Value = 5 }));
    }

    [Fact]
    public void A_reply_becomes_the_record_that_it_names()
    {
        var reply = Json.Read<RemoteModel>("""{"datatype":"AuthorizationCallbackModel","ErrorMessage":"why","id":7,"Error":"no","New":[{}]}""");
        Assert.Equal("why", Assert.IsType<AuthorizationCallbackModel>(reply).ErrorMessage);
        Assert.Equal((7, "no"), (reply.ID, reply.Error));
        foreach (var type in new[] { "null", "3", "\"authorizationcallbackmodel\"", "\"AuthTokenData\"", "\"String\"" })
            Assert.IsType<RemoteModel>(Json.Read<RemoteModel>($$"""{"DataType":{{type}}}"""), exactMatch: true);
    }
}
