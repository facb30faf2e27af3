using Fernwick;

namespace Game.Tests;

/// <summary>A player whose record changes as in the game: by requests to protocols.</summary>
sealed partial class RuleWorld
{
    static string PlayerKey => RecordKeeper.MakeKey("guest2");

    /// <summary>The stored record, which a test may change.</summary>
    public static PlayerRecord Record => RecordKeeper.I.LoadRecord(PlayerKey)!;

    /// <summary>Adds a player, with the tables and constants that the game ships.</summary>
    public RuleWorld WithPlayer(PlayerRecord? record)
    {
        Constants = DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json"));
        ConstDataManager.I = new(Constants);
        DataManager.I.Load();
        new NotesKeeper(new(new())).LoadNotesOrAdd("");
        var node = new Node(_world, "server");
        node.Add(new MainThreadHelper());
        node.Add(new RecordKeeper());
        node.Add(new ProtocolManager());
        if (record is not null) RecordKeeper.I.SaveRecord(PlayerKey, record);
        return this;
    }

    /// <summary>Sends the request, and waits until the protocol has finished.</summary>
    public TResponse Ask<TResponse>(ProtocolID id, ARequestParam request) where TResponse : AResponseParam
    {
        AResponseParam? response = null;
        ProtocolManager.I.Request(id, request, answer => response = answer);
        for (var i = 0; i < 5 && ProtocolManager.I.IsRunning; i++) _world.Step(1 / 60f);
        return Assert.IsAssignableFrom<TResponse>(response);
    }

    /// <summary>Waits in real time for something outside the rules, such as the cloud.</summary>
    public void Until(Func<bool> condition)
    {
        for (var since = Environment.TickCount64; !condition(); Thread.Yield())
        {
            Assert.True(Environment.TickCount64 - since < 60_000, "Nothing happens any more.");
            _world.Step(1 / 60f);
        }
    }
}
