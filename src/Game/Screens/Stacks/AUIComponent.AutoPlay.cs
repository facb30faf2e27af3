namespace Fernwick;

/// <summary>Lets screens play themselves, for tools that walk through the game.</summary>
public abstract partial class AUIComponent
{
    public sealed class AutoPlayData
    {
        public bool purchase;
        public int continueCount;
        public int addMoveCount;
        public bool playGrandCarnival;

        /// <summary>True if a carnival that was won begins again.</summary>
        public bool resetGrandCarnival;
        public bool playAllStarArena;

        /// <summary>True if only arrivals at the fair are played automatically.</summary>
        public bool fastLobbyProcess;
    }

    /// <summary>Does what the screen is for. Returning false ends the automatic play.</summary>
    protected abstract bool OnPlayAuto(AutoPlayData autoPlayData);
    protected virtual bool OnStopAuto() => true;

    public bool PlayAuto(AutoPlayData autoPlayData) => UIManager.IsDimmerEnabled() || TryAnswer(() => OnPlayAuto(autoPlayData));
    public bool StopAuto() => TryAnswer(OnStopAuto);

    bool TryAnswer(Func<bool> ask)
    {
        try
        {
            return ask();
        }
        catch (Exception e)
        {
            Log.Error("UI", $"{this}: the automatic play ended with an error.", e);
            return false;
        }
    }
}
