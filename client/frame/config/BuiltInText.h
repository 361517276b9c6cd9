// The numbers of the built-in texts. To add a text, add its number here and the text in app/BuiltInTexts.cpp.
#pragma once

#include "client/Common.h"

namespace client {

// clang-format off
enum class BuiltInText {
    // The number links a name to its text: CSTRING::GET_CN casts the enumerator to int and looks
    // that up in the table built from "intKeys". A changed number therefore fetches a different
    // text, or the bare number if the table lacks it: without an entry for 28, NoTarget comes out
    // as "28". Since the values are written out, a new name can go anywhere in the list without
    // shifting the others.
    FolderIntoItself = 7, IsMissing = 9, SeeksUnused = 10, FreeMemory = 11, Releases = 16,
    TargetTooFar = 25, DashesToTarget = 26, ChasesTarget = 27, NoTarget = 28, IsSteered = 29, NoPlayer = 30,
    GraphWithoutEnd = 32, SlotWithoutMesh = 34, DashNeedsTarget = 38, DashLostTarget = 39,
    UnknownBuff = 42, UnknownSkill = 44,
    ChannelWorld = 47, ChannelTeam = 48, ChannelSystem = 49, ChannelPrivate = 50, ChannelGuild = 51, ChannelMap = 52,
    BehindCountdown = 56,
    OneBone = 57, TwoBones = 58, FourBones = 59,
    FullTextures = 60, HalfTextures = 61, QuarterTextures = 62, EighthTextures = 63, NoVSync = 64,
    MapUnreadable = 74, LoadsMap = 76, MapIsReady = 77, LoadMapButton = 78, PleaseRestart = 79, Entering = 119,
    LostWithBody = 121, AnimationOrBehaviour = 122, BuffTextMissing = 123, BuffWithoutEnd = 124,
    WalksToPlace = 146, WayStations = 147, WayCorners = 148, NextTeleport = 149, WayTeleports = 150,
    ServerTime = 153,
    VoiceNotSent = 185, NothingHeard = 186, VoiceOnDesktop = 187, VoiceElsewhere = 188,
    AlmostThere = 194, LoadsBundles = 195, LoadsData = 196,
    FileToUpdate = 203, GroupToUpdate = 204, UpdateVersion = 205, UpdateCount = 206, UpdateSize = 207,
    // These texts aren't displayed: they are keys of the application's configuration (see AppDataModel).
    AppReviewKey = 225, DownloadCheckKey = 227, MostDownloadsKey = 228,
};
// Boost.Describe can't find enumerators by itself, so the names are repeated here, while their
// values come from the enum. A name left out still compiles and works with GET_CN, but conversions
// between names and values don't know it. A name that the enum lacks doesn't compile. The macro
// has to stand in the same namespace as the enum.
BOOST_DESCRIBE_ENUM(BuiltInText,
    FolderIntoItself, IsMissing, SeeksUnused, FreeMemory, Releases,
    TargetTooFar, DashesToTarget, ChasesTarget, NoTarget, IsSteered, NoPlayer,
    GraphWithoutEnd, SlotWithoutMesh, DashNeedsTarget, DashLostTarget, UnknownBuff, UnknownSkill,
    ChannelWorld, ChannelTeam, ChannelSystem, ChannelPrivate, ChannelGuild, ChannelMap, BehindCountdown,
    OneBone, TwoBones, FourBones, FullTextures, HalfTextures, QuarterTextures, EighthTextures, NoVSync,
    MapUnreadable, LoadsMap, MapIsReady, LoadMapButton, PleaseRestart, Entering,
    LostWithBody, AnimationOrBehaviour, BuffTextMissing, BuffWithoutEnd,
    WalksToPlace, WayStations, WayCorners, NextTeleport, WayTeleports, ServerTime,
    VoiceNotSent, NothingHeard, VoiceOnDesktop, VoiceElsewhere, AlmostThere, LoadsBundles, LoadsData,
    FileToUpdate, GroupToUpdate, UpdateVersion, UpdateCount, UpdateSize,
    AppReviewKey, DownloadCheckKey, MostDownloadsKey)
// clang-format on

}  // namespace client
