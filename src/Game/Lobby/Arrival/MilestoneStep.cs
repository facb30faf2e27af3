namespace Fernwick;

/// <summary>Opens the chest that players get after some levels, also on the way to the next level.
/// Parcels of other contents lie in the same chest, except in the first one.</summary>
public sealed class MilestoneStep : ALobbyStep
{
    /// <summary>Seconds for which players see the fair for the first time, before the first chest covers it.</summary>
    float _secondsOfFirstSight = 1.5f;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!LevelStarts.HasMilestoneReward(player)) yield break;
        // The first chest explains energy: it opens alone, and waits for its button.
        if (IsIslandNew(player)) yield return new(AnnouncementKind.Result, Claim);
        else yield return HandOver(() => Wait.For(Claim())) with { IsChest = true };
    }

    /// <summary>True for the chest that comes right before the island opens. It brings the first energy.</summary>
    static bool IsIslandNew(PlayerView player) => player.Level <= DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge);

    IEnumerator<Wait> Claim()
    {
        var isIslandNew = IsIslandNew(Global.Player!);
        if (isIslandNew)
        {
            PageManager.I.LiftCurtain();
            yield return Wait.Seconds(_secondsOfFirstSight);
        }
        Wait shown = default;
        yield return ProtocolManager.I.Ask<Protocol_GetLevelMilestoneReward.ResponseParam>(ProtocolID.GetLevelMilestoneReward,
            new Protocol_GetLevelMilestoneReward.RequestParam(), response =>
        {
            Log.Info("Protocol", "Success to save the level milestone to server.");
            var reward = DataManager.I.GetRewardData(response.rewardID)!;
            shown = UIReward.Show(StringDataManager.I.GetString("milestone_reward.desc", Global.Player!.Level - 1), reward, new()
            {
                Box = RewardBoxType.MilestoneReward,
                Words = isIslandNew && reward.energy > 0
                    ? StringDataManager.I.GetString("reward.energy_first", StringDataManager.I.GetString("merge_board.build"))
                    : TellOfNext(Global.Player.Level - 1),
            });
        });
        yield return shown;
    }

    /// <summary>Returns the text about the next chest if more levels lead there than led to this one; else an empty text.</summary>
    static string TellOfNext(int level)
    {
        var (last, next) = (MilestoneProgress.FindBefore(level), MilestoneProgress.FindFrom(level + 1));
        return next - level > level - last ? StringDataManager.I.GetString("milestone_reward.next", next) : "";
    }
}
